import { shallowRef } from 'vue'
import type { UserInfo } from '@/server/user'
import { noteChange } from '@/shell/changes'
import { forgetSavedPages } from '@/shell/history'
import { closeAll } from '@/shell/overlays'
import { HOME, restart } from '@/shell/stack'
import { forgetMember, storedInTab } from '@/shell/storage'
import { isLogin, session } from './session'

/** The profile as the mall last sent it. */
export const userInfo = shallowRef<UserInfo>()

/** `isLogin()` for templates: it also follows a login while the page is open. */
export const isMember = () => Boolean(userInfo.value) || isLogin()

/** The id of the member whose data is on the phone. */
export let member: number | undefined
/** The member whose pages and data this tab holds. */
const memberOfTab = storedInTab<number>('member')
/** Grows when the member changes. */
let visit = 0

/**
 * Returns a function that tells whether the member is still the same: an answer for one must not be shown to the next.
 * It also notices when another tab has logged in or out.
 */
export function rememberMember(): () => boolean {
  const before = visit
  return () => {
    checkMember()
    return visit === before
  }
}

function checkMember() {
  if (session.member.get() !== member) followOtherTab()
}

/** Another tab has logged in or out: closes the former member's pages. A visitor's pages stay open. */
function followOtherTab() {
  const former = member
  readMember()
  noteChange()
  if (former === undefined) return
  visit++
  forgetMember([sessionStorage])
  closeAll()
  void restart(HOME)
}

/** A visitor may have opened this browser tab. After a login, perhaps in another tab, it is a member's. */
const noteLogin = () => isLogin() && session.openedByVisitor.remove()

export function readMember() {
  member = session.member.get()
  if (member === undefined) memberOfTab.remove()
  else memberOfTab.set(member)
  // Another client at this address may have left a profile without a login.
  userInfo.value = isLogin() ? session.userInfo.get() : undefined
  noteLogin()
}

/** Removes a login that the mall no longer accepts. The member's data stays for when they log in again. */
export function dropExpiredLogin() {
  session.token.remove()
  // The mall sends another layout for 我的 with the next login.
  session.centreLayout.remove()
  forgetProfile()
}

export function forgetProfile() {
  session.userInfo.remove()
  userInfo.value = undefined
}

/** Answers that are still on their way for this member will be dropped. */
export const dropAnswers = () => void visit++

/** Reads the stored member and follows logins in other tabs; returns a function that ends this. */
export function watchMember() {
  const former = memberOfTab.get()
  // Phones drop tabs that are out of sight. When this one starts again, another member may have logged in.
  if (former !== undefined && former !== session.member.get()) {
    forgetMember([sessionStorage])
    forgetSavedPages()
  }
  readMember()
  const look = () => {
    checkMember()
    noteLogin()
  }
  // A tab that slept has missed `storage` events.
  const events = ['storage', 'pageshow', 'focus']
  events.forEach(name => addEventListener(name, look))
  return () => events.forEach(name => removeEventListener(name, look))
}
