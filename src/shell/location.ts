import { toast } from './feedback'
import { openSheet } from './sheet'

const [latitude = '', longitude = ''] = (import.meta.env.MALL_BOOKING_POSITION || '30.2755,120.1262').split(',')
/** Stores for a booking are searched around here, and maps start here, unless the member's position is known. */
export const defaultPosition = { latitude, longitude }

export interface Position {
  latitude: number
  longitude: number
}

export interface Place extends Position {
  name: string
  address: string
}

/** The phone's position, in the coordinates of Chinese maps (GCJ-02) or of GPS. Undefined when it couldn't be read. */
export async function locate(system: 'gcj02' | 'wgs84' = 'gcj02'): Promise<Position | undefined> {
  if (!window.isSecureContext || !navigator.geolocation) return undefined
  try {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(resolve, reject, { timeout: 10_000, maximumAge: 60_000 })
      // That limit begins with the permission. Browsers inside other apps may never ask for it, nor answer.
      setTimeout(reject, 20_000, {})
    })
    const { latitude, longitude } = coords
    if (system === 'wgs84') return { latitude, longitude }
    const { transform, WGS84, GCJ02 } = (await import('gcoord')).default
    const [east, north] = transform([longitude, latitude], WGS84, GCJ02)
    return { latitude: north, longitude: east }
  } catch {
    return undefined
  }
}

/** Lets the user mark a place on a map; undefined when they give up. With `needsAddress` they type its address, too. */
export const choosePlace = (start?: Partial<Place>, needsAddress = true): Promise<Place | undefined> =>
  openSheet(() => import('./PlaceChooser.vue'), { start, needsAddress })

/** Shows a place on a map. The mall sends its coordinates as numbers or texts. */
export async function openMap(place: {
  name?: string
  /** The region stands before the address. */
  province?: string
  city?: string
  district?: string
  address?: string
  latitude: number | string
  longitude: number | string
}) {
  const [latitude, longitude] = [Number(place.latitude), Number(place.longitude)]
  if (!latitude && !longitude) return toast('没有位置信息')
  const address = [place.province, place.city, place.district, place.address].join('')
  await openSheet(() => import('./PlaceSheet.vue'), { place: { name: '', ...place, address, latitude, longitude } })
}
