import { reactive } from 'vue'
import { chosenPlace } from '@/shared/places/chosen-place'
import { useAction } from '@/shared/requests/use-action'
import { choosePlace } from '@/shell/location'

/** The place around which stores are shown. `moved` follows another choice. */
export function usePlace(moved?: () => void) {
  const place = reactive({
    name: chosenPlace.name(),
    /** The user would not say where that is. */
    isLost: false,
    change: useAction(async () => {
      const { lat, lng } = chosenPlace.position(undefined)
      const chosen = await choosePlace(lat && lng ? { latitude: lat, longitude: lng } : undefined, false)
      if (!chosen) return void (place.isLost = place.name === undefined)
      chosenPlace.keep(chosen)
      place.name = chosen.name
      place.isLost = false
      moved?.()
    }),
  })
  return place
}
