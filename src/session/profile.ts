import { user, type UserInfo } from '@/server/user'
import { noteChange } from '@/shell/changes'
import { toast } from '@/shell/feedback'
import { restart } from '@/shell/stack'
import { forgetProfile, sayGoodbye, userInfo, welcome } from './member'
import { Refused, request } from './request'
import { isLogin, session } from './session'

/** Asks for the profile again; whom the mall refuses one has none. Without an answer the last one stays. */
export async function setUserInfo({ background = false } = {}) {
  const reply = await request('POST', user.userInfo, undefined, { background }).catch(() => undefined)
  if (reply?.code === 0) welcome(reply.data)
  else if (reply && !background) forgetProfile()
}

/**
 * The profile for those who can't go on without: a link may open the app before anybody has asked. Undefined: a visitor.
 * Without an answer it fails, since nobody knows who is asking.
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
  if (token && !isLogin()) throw new Refused({ code: 1, msg: '手机存储空间不足，无法保持登录', data: null })
  noteChange()
  const { broadcast } = await import('./announcements')
  void broadcast()
}

export function logout(words = '登出成功') {
  sayGoodbye()
  session.pid.remove()
  toast(words)
  void restart('pages/index/index')
}
