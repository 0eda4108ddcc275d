import { shallowRef } from 'vue'
import type { UserInfo } from '@/server/user'
import { noteChange } from '@/shell/changes'
import { closeAll } from '@/shell/overlays'
import { restart } from '@/shell/stack'
import { forgetMember } from '@/shell/storage'
import { isLogin, session } from './session'

/** The member's profile, as last heard. */
export const userInfo = shallowRef<UserInfo>()

/** Whose phone it is. */
export let member: number | undefined
let visit = 0

/**
 * Remembers whose phone it is now, and tells later whether it still is: an answer for one member isn't shown to the next.
 * Also notices what another tab has done.
 */
export function rememberMember(): () => boolean {
  const mine = visit
  return () => {
    if (session.member.get() !== member) follow()
    return visit === mine
  }
}

/** Another tab has logged out, or in. A visitor loses nothing by it. */
function follow() {
  const former = member
  readMember()
  noteChange()
  if (former === undefined) return
  visit++
  forgetMember({ only: sessionStorage })
  closeAll()
  void restart('pages/index/index')
}

/** What is opened from now on is the member's, also when they have logged in in another tab. */
const noteLogin = () => isLogin() && session.isVisitors.remove()

export function readMember() {
  member = session.member.get()
  // Another client of this address may have left a profile without a login.
  userInfo.value = isLogin() ? session.userInfo.get() : undefined
  noteLogin()
}

/** The mall no longer knows the login. The member may come back to what they were doing. */
export function expire() {
  session.token.remove()
  session.initMenus.remove()
  forgetProfile()
}

export function forgetProfile() {
  session.userInfo.remove()
  userInfo.value = undefined
}

/** What is still on its way for this member is dropped. */
export const endVisit = () => void visit++

/** Reads whose phone it is, and follows what other tabs do; returns what ends that. */
export function watchMember() {
  readMember()
  const look = () => {
    rememberMember()()
    noteLogin()
  }
  // A tab that slept has missed what the others did.
  const events = ['storage', 'pageshow', 'focus']
  events.forEach(name => addEventListener(name, look))
  return () => events.forEach(name => removeEventListener(name, look))
}
