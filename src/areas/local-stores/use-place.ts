import { reactive } from 'vue'
import { chosenPlace } from '@/shared/places/chosen-place'
import { useAction } from '@/shared/requests/use-action'
import { choosePlace } from '@/shell/location'
import { usePage } from '@/shell/use-page'

const spot = () => Object.values(chosenPlace.position('')).join()

/** The location for which stores are shown. `moved` runs when the user has chosen another one. */
export function usePlace(moved?: () => void) {
  const place = reactive({
    name: chosenPlace.name(),
    /** The coordinates as text, since places may have the same name. */
    spot: spot(),
    /** No location is known, and the user has chosen none. */
    isLost: false,
    change: useAction(async () => {
      const { lat, lng } = chosenPlace.position(undefined)
      const chosen = await choosePlace(lat && lng ? { latitude: lat, longitude: lng } : undefined, false)
      if (!chosen) return void (place.isLost = place.name === undefined)
      chosenPlace.keep(chosen)
      look()
      place.isLost = false
      moved?.()
    }),
  })
  function look() {
    place.name = chosenPlace.name()
    place.spot = spot()
  }
  // The location may have changed on another page.
  usePage().onShow(look)
  return place
}
