import type { MallConfig } from '@/server/mall'
import type { UserInfo } from '@/server/user'
import type { UserCenterConfig } from '@/server/user-centre'
import { mallId } from '@/settings'
import { stored, storedInTab, storedTextOrNumber } from '@/shell/storage'

/** What the browser stores about the login, the mall and the link that led here. */
export const session = {
  token: storedTextOrNumber<string>('token'),
  /** The member whose data is stored here. It outlives an expired login, and is written last: other tabs watch it. */
  member: storedTextOrNumber<number>('member'),
  /** The login to a merchant's desk (their back office), and the merchant's id. */
  adminToken: storedTextOrNumber<string>('admin-token'),
  mchId: storedTextOrNumber<number | string>('mch-id'),
  mallId: storedInTab<number | string>('mall_id'),
  /** The member whose link led here. */
  referrer: storedTextOrNumber<number | string>('pid'),
  /** Where that link was shared: a `LinkSource`. */
  source: storedTextOrNumber<number | string>('source'),
  userInfo: stored<UserInfo>('userInfo'),
  /** The layout of the page 我的. */
  centreLayout: stored<UserCenterConfig>('initMenus'),
  mallConfig: stored<MallConfig>('mall_config'),
  /** The contest and the player that a purchase or login counts for. Kept in case the page reloads in between. */
  contest: storedInTab<{ share_user_id: string; activity_id: string }>('contest'),
  /** True in a browser tab that was opened without a login, until a member logs in. */
  openedByVisitor: storedInTab<boolean>('visitor'),
  /** The address to return to after a login. */
  wayBack: storedInTab<string>('shareUrl'),
}

/**
 * The merchant whose desk this tab has shown last. `session.mchId` belongs to all tabs: another one may have changed it,
 * also while the phone had dropped this one.
 */
export const deskOfTab = storedInTab<number | string>('desk')

/** Links may open another mall for visitors. Logins belong to the client's own mall. */
export const returnToOwnMall = () => void session.mallId.set(mallId)

export const isLogin = () => Boolean(session.token.get())

/** Whether a value from an address is an id: a whole number of up to ten digits. */
export const isId = (value: unknown): boolean => /^\d{1,10}$/.test(String(value ?? ''))
