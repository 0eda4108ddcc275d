import { user, type UserInfo } from '@/server/user'
import { noteChange } from '@/shell/changes'
import { toast } from '@/shell/feedback'
import { closeBelow, restart, topPage } from '@/shell/stack'
import { forgetMember } from '@/shell/storage'
import { endVisit, forgetProfile, member, readMember, userInfo } from './member'
import { Refused, request } from './request'
import { isLogin, session } from './session'

/** Everything that was a member's ends: what the phone keeps, and what is still on its way. */
function end() {
  endVisit()
  forgetMember()
  session.member.remove()
  readMember()
}

/** A profile tells whose login it is. What another member has left on the phone goes. */
export function welcome(profile: UserInfo | undefined, token = session.token.get()) {
  const id = profile && profile.user_id
  if (member !== undefined && member !== id) {
    // The link that a visitor has opened is still to be shown, though the phone was another member's.
    const wayBack = session.isVisitors.get() && session.wayBack.get()
    end()
    if (wayBack) session.wayBack.set(wayBack)
    // The login was left before it had ended: the page in front is the former member's, too.
    if (topPage()?.path.startsWith('pages/public/')) closeBelow()
    else void restart('pages/index/index')
  }
  if (token) session.token.set(token)
  if (!profile) return
  // The phone doesn't keep the number of the identity card: the one page that shows it asks the mall.
  session.userInfo.set({ ...profile, id_card: undefined })
  session.member.set(id!)
  readMember()
}

/** Asks for the profile again; whom the mall refuses one has none. Without an answer the last one stays. */
export async function refreshProfile({ background = false } = {}) {
  const reply = await request('POST', user.userInfo, undefined, { background }).catch(() => undefined)
  if (reply?.code === 0) welcome(reply.data)
  else if (reply && !background) forgetProfile()
}

/**
 * The profile for those who can't go on without: a link may open the app before anybody has asked. Undefined: a visitor.
 * Without an answer it fails: the member isn't known.
 */
export async function knownUser(): Promise<UserInfo | undefined> {
  if (userInfo.value || !isLogin()) return userInfo.value
  const reply = await request('POST', user.userInfo)
  if (reply.code === 0) welcome(reply.data)
  return userInfo.value
}

/**
 * Every login ends here. Whose it is comes first: nothing of a former member may meet the new token. A phone that keeps
 * nothing ends the action: its page stays, and says why.
 */
export async function startSession(token: string) {
  const reply = await request('POST', user.userInfo, undefined, { token }).catch(() => undefined)
  welcome(reply?.code === 0 ? reply.data : undefined, token)
  if (token && !isLogin())
    throw new Refused({ code: 1, msg: '浏览器没有保存登录：请允许网站保存数据（Cookie），或清理手机空间', data: null })
  noteChange()
  const { broadcast } = await import('./announcements')
  void broadcast()
}

export function logout(words = '登出成功') {
  end()
  session.pid.remove()
  toast(words)
  void restart('pages/index/index')
}
