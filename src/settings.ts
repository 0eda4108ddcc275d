/** Unless the client is built for another mall, it belongs to the demo mall, which answers beside it. */
export const isDemoMall = !import.meta.env.MALL_API_ROOT

/** Relative paths are appended to roots. */
const withSlash = (root: string) => root.replace(/\/*$/, '/')

/** The mall server's address. */
export const apiRoot = withSlash(import.meta.env.MALL_API_ROOT || '/mall')

/** The id of the mall that this client belongs to. */
export const mallId = Number(import.meta.env.MALL_ID ?? 1)

/** Where pictures of the site and of its programmes live. */
export const imageRoot = withSlash(import.meta.env.MALL_IMAGE_ROOT || `${apiRoot}pictures`)
export const pluginsImageRoot = withSlash(import.meta.env.MALL_PLUGINS_IMAGE_ROOT || imageRoot)
