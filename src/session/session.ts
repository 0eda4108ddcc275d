import { mallId } from '@/settings'
import { stored, storedInTab, storedWord } from '@/shell/storage'
import type { MallConfig } from '@/server/mall'
import type { UserInfo } from '@/server/user'
import type { UserCenterConfig } from '@/server/user-center'

/** What the phone keeps of the login, the mall and the way the user came in. */
export const session = {
  token: storedWord<string>('token'),
  /** Whose things are on the phone; stays when their login expires. Changed last: other tabs go by it. */
  member: storedWord<number>('member'),
  /** The merchant's desk that the member has logged in to, and whose it is. */
  adminToken: storedWord<string>('admin-token'),
  mchId: storedWord<number | string>('mch-id'),
  mallId: storedInTab<number | string>('mall_id'),
  pid: storedWord<number | string>('pid'),
  source: storedWord<number | string>('source'),
  userInfo: stored<UserInfo>('userInfo'),
  initMenus: stored<UserCenterConfig>('initMenus'),
  mallConfig: stored<MallConfig>('mall_config'),
  /** Whose contest a purchase or a login counts for. A reload, as after a look at a message with a code, keeps it. */
  contest: storedInTab<{ share_user_id: string; activity_id: string }>('contest'),
  /** The tab was opened without a login, and none has begun since: its pages are the visitor's own. */
  isVisitors: storedInTab<boolean>('visitor'),
  /** The address to return to after a login. */
  wayBack: storedInTab<string>('shareUrl'),
}

/** The merchant whose desk is open in this tab. `mchId` is the phone's: another tab may have opened another desk since. */
export const tabsDesk: { mchId?: number | string } = {}

/** Visitors may look around at a mall that a link has named. Who logs in does it at the client's own. */
export const returnToOwnMall = () => void session.mallId.set(mallId)

export const isLogin = () => Boolean(session.token.get())

/** An id as it may come with an address: a whole number that is short enough for one. */
export const isId = (value: unknown): boolean => /^\d{1,10}$/.test(String(value ?? ''))
