/** Where the demo mall answers, beside the client. */
export const DEMO_MALL = '/mall/'

/** Relative paths are appended to roots. */
const withSlash = (root: string) => root.replace(/\/*$/, '/')

/** The mall server's address; the demo mall's unless set. */
export const apiRoot = withSlash(import.meta.env.MALL_API_ROOT ?? DEMO_MALL)

/** The id of the mall that this client belongs to. */
export const mallId = Number(import.meta.env.MALL_ID ?? 1)

/** Where pictures of the site and of its programmes live. */
export const imageRoot = withSlash(import.meta.env.MALL_IMAGE_ROOT || `${apiRoot}pictures`)
export const pluginsImageRoot = withSlash(import.meta.env.MALL_PLUGINS_IMAGE_ROOT || imageRoot)
