import { LOGIN_NEEDED } from '@/server/endpoint'
import { userApi, type UserInfo } from '@/server/user'
import { noteChange } from '@/shell/changes'
import { toast } from '@/shell/feedback'
import { closeBelow, HOME, restart, topPage } from '@/shell/stack'
import { forgetMember, leftTab } from '@/shell/storage'
import { dropAnswers, forgetProfile, member, readMember, userInfo } from './member'
import { Refused, request } from './request'
import { isLogin, session } from './session'

/** Removes the member's stored data, and drops answers that are still on their way. */
function endSession() {
  dropAnswers()
  forgetMember()
  session.member.remove()
  readMember()
}

/** Stores a login and its profile. When the phone was another member's, their data and pages go first. */
export function applyProfile(profile: UserInfo | undefined, token = session.token.get()) {
  const id = profile && profile.user_id
  if (member !== undefined && member !== id) {
    // A link opened before the login belongs to the new member, so it outlives the former one's data.
    const wayBack = session.openedByVisitor.get() && session.wayBack.get()
    endSession()
    if (wayBack) session.wayBack.set(wayBack)
    if (topPage()?.path.startsWith('pages/public/')) closeBelow()
    // The login page has been left already, so the page in front is the former member's, too.
    else void restart(HOME)
  }
  if (token) session.token.set(token)
  if (!profile) return
  // The identity card's number is not stored: the one page that shows it asks the mall.
  session.userInfo.set({ ...profile, id_card: undefined })
  session.member.set(id!)
  readMember()
}

/**
 * Asks for the profile again. A refusal removes it; without an answer it stays. It also stays when a request in the
 * background finds that the login has expired: without it, even pages for visitors would ask for a login.
 */
export async function refreshProfile({ background = false } = {}) {
  const reply = await request(userApi.info, undefined, { background }).catch(() => undefined)
  if (reply?.code === 0) applyProfile(reply.data)
  else if (reply && !(background && reply.code === LOGIN_NEEDED)) forgetProfile()
}

/** The stored profile, or the mall's answer if none is stored; undefined for visitors. Throws when no answer comes. */
export async function ensureProfile(): Promise<UserInfo | undefined> {
  if (userInfo.value || !isLogin()) return userInfo.value
  const reply = await request(userApi.info)
  if (reply.code === 0) applyProfile(reply.data)
  return userInfo.value
}

/**
 * The last step of every login. Asks for the profile before it stores the token, so that a former member's data is gone
 * by then. Throws when the browser stores nothing.
 */
export async function startSession(token: string) {
  const reply = await request(userApi.info, undefined, { token }).catch(() => undefined)
  leftTab.remove()
  applyProfile(reply?.code === 0 ? reply.data : undefined, token)
  if (token && !isLogin())
    throw new Refused({ code: 1, msg: '无法保存登录状态，请允许浏览器使用Cookie，或清理手机存储空间', data: null })
  noteChange()
  const { startAnnouncements } = await import('./announcements')
  void startAnnouncements()
}

export function logout(words = '登出成功') {
  endSession()
  session.referrer.remove()
  toast(words)
  // At once: until then, a tap could still open the former member's pages.
  void restart(HOME)
}
