import { index } from '@/server/mall'
import type { UserCenterConfig } from '@/server/user-center'
import { get } from './request'
import { session } from './session'

/** How the centre looks: a member's figures are never kept. */
function layoutOf(config: UserCenterConfig): UserCenterConfig {
  const { assets_bar = [], order_bar = [], ...layout } = config.user_center ?? {}
  return {
    user_center: {
      ...layout,
      assets_bar: Object.values(assets_bar).map(entry => ({ ...entry, value: '' })),
      order_bar: order_bar.map(entry => ({ ...entry, num: undefined })),
    },
  }
}

/** Asks how the mall lays the member's home out; the phone keeps it for the next time. */
export async function fetchUserCentre(options?: { background: true }) {
  const { config } = await get(index.userConfig, undefined, options)
  if (config) session.initMenus.set(layoutOf(config))
  return config
}

/** The picture of everybody without one comes with the centre, which may never have been open here. */
export async function knowDefaultPicture() {
  if (!session.initMenus.get()) await fetchUserCentre({ background: true }).catch(() => {})
}
