/** Paths are appended to the roots below, so these end with a slash. */
const withSlash = (root: string) => root.replace(/\/*$/, '/')

/** The mall server's address. */
export const apiRoot = withSlash(import.meta.env.MALL_API_ROOT || '/mall')

/** The id of the mall that this client belongs to. */
export const mallId = Number(import.meta.env.MALL_ID ?? 1)

/** Where the site's pictures are, and those of its plugins. */
export const imageRoot = withSlash(import.meta.env.MALL_IMAGE_ROOT || `${apiRoot}pictures`)
export const pluginsImageRoot = withSlash(import.meta.env.MALL_PLUGINS_IMAGE_ROOT || imageRoot)
