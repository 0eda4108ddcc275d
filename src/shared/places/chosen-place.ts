import type { Place } from '@/shell/location'
import { storedWord } from '@/shell/storage'

const lat = storedWord<number>('lat')
const lng = storedWord<number>('lng')
const address = storedWord<string>('o2o_address')

/** The place that the user picked last, to find stores around it. Logging out forgets its name alone: they typed it. */
export const chosenPlace = {
  /** Its name; undefined before the first choice. */
  name: () => address.get() ?? (lat.get() === undefined ? undefined : '所选位置'),
  keep(place: Place) {
    lat.set(place.latitude)
    lng.set(place.longitude)
    address.set(place.name)
  },
  /** What the mall is told. Each page has its own value for a place never chosen, and the mall answers accordingly. */
  position<None>(none: None): { lat: number | None; lng: number | None } {
    return { lat: lat.get() ?? none, lng: lng.get() ?? none }
  },
}
