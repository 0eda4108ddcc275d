/** Where the demo mall answers, beside the client. */
export const DEMO_MALL = '/mall/'

/** The mall server's address, with the slash that relative paths are appended to; the demo mall's unless set. */
export const apiRoot: string = `${import.meta.env.MALL_API_ROOT ?? DEMO_MALL}`.replace(/\/*$/, '/')

/** The id of the mall that this client belongs to. */
export const mallId = Number(import.meta.env.MALL_ID ?? 1)

/** Where pictures of the site, of its programmes and static ones live. */
export const imageRoot: string = import.meta.env.MALL_IMAGE_ROOT ?? `${apiRoot}pictures/`
export const pluginsImageRoot: string = import.meta.env.MALL_PLUGINS_IMAGE_ROOT ?? imageRoot
export const staticImageRoot: string = import.meta.env.MALL_STATIC_IMAGE_ROOT ?? imageRoot

const [latitude = '', longitude = ''] = (import.meta.env.MALL_BOOKING_POSITION ?? '30.2755,120.1262').split(',')
/** Around here stores for a booking are looked for. */
export const bookingPosition = { latitude, longitude }
