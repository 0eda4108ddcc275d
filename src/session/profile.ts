import { shallowRef } from 'vue'
import { toast } from '@/shell/feedback'
import { restart } from '@/shell/stack'
import { request } from './request'
import { isLogin, session } from './session'
import { user, type UserInfo } from '@/server/user'

/** The member's profile, as last heard. */
export const userInfo = shallowRef<UserInfo | undefined>(session.userInfo.get())

export function keepUserInfo(profile: UserInfo | undefined) {
  userInfo.value = profile
  if (profile) session.userInfo.set(profile)
  else session.userInfo.remove()
}

/** Asks for the profile again; whom the mall doesn't know has none. Without an answer the last one stays. */
export async function setUserInfo() {
  const reply = await request('POST', user.userInfo).catch(() => undefined)
  if (reply) keepUserInfo(reply.code === 0 ? reply.data : undefined)
}

/** The profile for those who can't go on without: a link may open the app before anybody has asked. */
export async function knownUser(): Promise<UserInfo | undefined> {
  if (!userInfo.value && isLogin()) await setUserInfo()
  return userInfo.value
}

/** Every login ends here. */
export async function startSession(token: string) {
  session.token.set(token)
  await setUserInfo()
  const { broadcast } = await import('./announcements')
  void broadcast()
}

export function logout(words = '登出成功') {
  session.token.remove()
  session.pid.remove()
  keepUserInfo(undefined)
  toast(words)
  void restart('pages/index/index')
}
