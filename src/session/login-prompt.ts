import { awaitsTap } from '@/shell/history'
import {
  addressOf,
  back,
  type OpenPage,
  push,
  refusesBack,
  replace,
  stack,
  navigationWhile,
  topPage,
} from '@/shell/stack'
import { mallConfig, mallSetting } from './mall-config'
import { offerLogin } from './offer-login'
import { isId, isLogin, session } from './session'

const LOGIN = 'pages/public/login'

/** Pages over which the login is being offered. */
const asking = new WeakSet<OpenPage>()

const keepWayBack = (page: OpenPage) => session.wayBack.set(addressOf(page))

/**
 * The mall wants a login for what `page` asked: offers the login page, with one dialog at a time. `stays`: the page stays
 * open when the visitor declines.
 */
export async function askForLogin(page: OpenPage, stays = false) {
  if (isShareLoginMandatory() && session.referrer.get()) return void loginAfterShare()
  // A covered page asks the mall again when it is shown.
  if (asking.has(page) || page.path === LOGIN || topPage() !== page) return
  asking.add(page)
  try {
    const wantsLogin = await offerLogin()
    // The member may have logged in in another tab.
    if (topPage() !== page || isLogin()) return
    if (wantsLogin) {
      keepWayBack(page)
      await (page.window.login === 'replacesPage' ? replace : push)(LOGIN)
    } else if (stays) return
    else if (page.window.login === 'evenIfDeclined') await replace(LOGIN)
    else if (stack.length > 1 && page.window.login !== 'optional' && !refusesBack(page)) back()
  } finally {
    // Not earlier: until the login page is open, other requests of this page may be refused, too.
    asking.delete(page)
  }
}

const BIND = 'pages/public/bind'

const askedForPhone = new WeakSet<OpenPage>()

/** The mall wants a phone number: opens the page for it once for each page, and again for each tap that needs it. */
export function askForPhone(page: OpenPage, isTap: boolean) {
  if (topPage() !== page || page.path === BIND || (askedForPhone.has(page) && !isTap)) return
  askedForPhone.add(page)
  void push(BIND)
}

/** Whether visitors who come by a shared link have to log in at once. */
const isShareLoginMandatory = () => Number(mallSetting.value?.is_share_mandatory_login) === 1

/** Opens the login for visitors who came by a shared link, if the mall demands it. Waits for page and configuration. */
export function loginAfterShare() {
  const page = topPage()
  if (!page || !mallConfig.value) return void setTimeout(loginAfterShare, 100)
  /** The member who shared the link. */
  const pid = page.query.pid ?? session.referrer.get()
  // Not on the pages for logging in, registering and binding a phone.
  if (!isShareLoginMandatory() || !pid || session.token.get() || page.path.startsWith('pages/public/')) return
  if (isId(pid)) session.referrer.set(pid)
  keepWayBack(page)
  void push(LOGIN)
}

/** For login pages left by going back: a later login doesn't lead to the address kept for this one. */
export const forgetPageBeforeLogin = () => session.wayBack.remove()

/**
 * For login pages that close: opens the login again for a visitor who has to log in. After the phone's back it waits for
 * the next tap, since back could never leave the mall otherwise.
 */
export const reopenLoginForVisitor = () =>
  void setTimeout(() => {
    if (awaitsTap()) addEventListener('click', loginAfterShare, { capture: true, once: true })
    else loginAfterShare()
  })

/** After a login: goes back to the page that asked, or opens its address if it has closed. */
export async function leaveLogin() {
  const address = session.wayBack.get()
  session.wayBack.remove()
  const page = topPage()
  const { back, openAddress } = navigationWhile(() => topPage() === page)
  const below = stack.at(-2)
  const isBelow = !address || (below && addressOf(below) === address)
  if (isBelow || !(await openAddress(address, 'replace'))) back()
}
