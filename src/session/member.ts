import { shallowRef } from 'vue'
import type { UserInfo } from '@/server/user'
import { noteChange } from '@/shell/changes'
import { closeAll } from '@/shell/overlays'
import { closeBelow, restart, topPage } from '@/shell/stack'
import { forgetMember } from '@/shell/storage'
import { session } from './session'

/** The member's profile, as last heard. */
export const userInfo = shallowRef<UserInfo>()

let member: number | undefined
let visit = 0

/**
 * Remembers whose phone it is now, and tells later whether it still is: what was asked for a member is nobody else's
 * business. Also notices what another tab has done.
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
  read()
  noteChange()
  if (former === undefined) return
  visit++
  forgetMember({ only: sessionStorage })
  closeAll()
  void restart('pages/index/index')
}

function read() {
  member = session.member.get()
  userInfo.value = session.userInfo.get()
}

/** Everything that was a member's ends: what the phone keeps, and what is still on its way. */
function end() {
  visit++
  forgetMember()
  session.member.remove()
  read()
}

/** A profile tells whose login it is. Whoever comes after another member finds nothing of theirs. */
export function welcome(profile: UserInfo | undefined, token = session.token.get()) {
  const id = profile && profile.user_id
  if (member !== undefined && member !== id) {
    end()
    // The login was left before it had ended: the page in front is the former member's, too.
    if (topPage()?.path.startsWith('pages/public/')) closeBelow()
    else void restart('pages/index/index')
  }
  if (token) session.token.set(token)
  if (!profile) return
  session.userInfo.set(profile)
  session.member.set(id!)
  read()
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

export const sayGoodbye = end

/** Reads whose phone it is, and follows what other tabs do; returns what ends that. */
export function watchMember() {
  read()
  const look = () => void rememberMember()()
  // A tab that slept has missed what the others did.
  const events = ['storage', 'pageshow', 'focus']
  events.forEach(name => addEventListener(name, look))
  return () => events.forEach(name => removeEventListener(name, look))
}
