import { noteChange } from '@/shell/changes'
import type { Place } from '@/shell/location'
import { storedTextOrNumber } from '@/shell/storage'

const lat = storedTextOrNumber<number>('lat')
const lng = storedTextOrNumber<number>('lng')
const address = storedTextOrNumber<string>('o2o_address')

/** What the mall expects for an unknown position at several addresses. */
export const UNKNOWN_POSITION = { lat: 23, lng: 24 }

/** The last chosen place, for finding stores nearby. A logout deletes only its name, which may be personal. */
export const chosenPlace = {
  /** Undefined before the first choice. */
  name: () => address.get() ?? (lat.get() === undefined ? undefined : '所选位置'),
  keep(place: Place) {
    lat.set(place.latitude)
    lng.set(place.longitude)
    address.set(place.name)
    // Open pages show stores and distances for the former place: they load again.
    noteChange()
  },
  /** For the mall. Each page sends its own value for an unknown position, and the mall's answers differ by it. */
  eachCoordinateOr<None>(none: None): { lat: number | None; lng: number | None } {
    return { lat: lat.get() ?? none, lng: lng.get() ?? none }
  },
  /** Kilometres to a store or product. Unknown without a chosen place: the mall then counts from a made-up position. */
  distanceTo: ({ distance }: { distance?: number | string }) => (lat.get() === undefined ? undefined : distance),
}
