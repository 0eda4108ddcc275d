import { reactive } from 'vue'
import { chosenPlace } from '@/shared/places/chosen-place'
import { useAction } from '@/shared/requests/use-action'
import { choosePlace } from '@/shell/location'
import { usePage } from '@/shell/use-page'

const readCoordinates = () => Object.values(chosenPlace.eachCoordinateOr('')).join()

/** The location for which stores are shown. */
export function usePlace() {
  const place = reactive({
    name: chosenPlace.name(),
    /** The coordinates as text, since places may have the same name. */
    coordinates: readCoordinates(),
    /** The user has closed the map without choosing a place, and none is known. */
    wasDeclined: false,
    change: useAction(async () => {
      const { lat, lng } = chosenPlace.eachCoordinateOr(undefined)
      const start = lat && lng ? { latitude: lat, longitude: lng } : undefined
      const needsAddress = false
      const chosen = await choosePlace(start, needsAddress)
      if (!chosen) return void (place.wasDeclined = place.name === undefined)
      chosenPlace.keep(chosen)
      refresh()
    }),
  })
  function refresh() {
    place.name = chosenPlace.name()
    place.coordinates = readCoordinates()
    if (place.name !== undefined) place.wasDeclined = false
  }
  // The location may have changed on another page.
  usePage().onShow(refresh)
  return place
}
