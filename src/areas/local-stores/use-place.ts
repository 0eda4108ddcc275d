import { reactive } from 'vue'
import { chosenPlace } from '@/shared/places/chosen-place'
import { useAction } from '@/shared/requests/use-action'
import { choosePlace } from '@/shell/location'
import { usePage } from '@/shell/use-page'

const spot = () => Object.values(chosenPlace.position('')).join()

/** The place around which stores are shown. `moved` follows another choice. */
export function usePlace(moved?: () => void) {
  const place = reactive({
    name: chosenPlace.name(),
    /** Where it is: places without a name of their own are called alike. */
    spot: spot(),
    /** The user would not say where that is. */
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
  // Another page may have chosen meanwhile.
  usePage().onShow(look)
  return place
}
