import { mallApi } from '@/server/mall'
import type { UserCenterConfig } from '@/server/user-centre'
import { askMall } from './request'
import { session } from './session'

/** The user centre's layout without the member's figures: those are not stored. */
const layoutOf = ({ user_center }: UserCenterConfig): UserCenterConfig => ({
  user_center: {
    ...user_center,
    assets_bar: Object.values(user_center?.assets_bar ?? []).map(entry => ({ ...entry, value: '' })),
    order_bar: user_center?.order_bar?.map(entry => ({ ...entry, num: undefined })),
  },
})

/** Asks for the layout of the user centre, and stores it for the next time. */
export async function fetchUserCentre(options?: { background: true }) {
  const { config } = await askMall(mallApi.userCentre, undefined, options)
  if (config) session.centreLayout.set(layoutOf(config))
  return config
}

/** The default picture of members comes with the user centre's layout, which may not have been loaded yet. */
export async function fetchDefaultPicture() {
  if (!session.centreLayout.get()) await fetchUserCentre({ background: true }).catch(() => {})
}
