import { addressOf, back, type Departure, type OpenPage, push, replace, stack, steps, topPage } from '@/shell/stack'
import { mallConfig, mallSetting } from './mall-config'
import { offerLogin } from './offer-login'
import { isId, isLogin, session } from './session'

const LOGIN = 'pages/public/login'

const asked = new WeakSet<OpenPage>()

/** Card numbers, phone numbers and tickets stay in memory: such a page is returned to only while it is open. */
const isPrivate = ({ query }: OpenPage) =>
  Object.entries(query).some(
    ([key, value]) => /token|ticket|card|mobile|phone/i.test(key) || /\d{11}/.test(value.replace(/[\s-]/g, '')),
  )

function keepWayBack(page: OpenPage) {
  if (isPrivate(page)) session.wayBack.remove()
  else session.wayBack.set(addressOf(page))
}

/** The server wants a login for what `page` asked: offer the login page, once a page. */
export async function askForLogin(page: OpenPage) {
  if (isShareLoginMandatory() && session.pid.get()) return void loginAfterShare()
  // A page that is covered by now asks again when it is shown.
  if (asked.has(page) || page.path === LOGIN || topPage() !== page) return
  asked.add(page)
  try {
    const wantsLogin = await offerLogin()
    // Another tab may have logged in meanwhile.
    if (topPage() !== page || isLogin()) return
    if (wantsLogin) {
      keepWayBack(page)
      await (page.window.login === 'instead' ? replace : push)(LOGIN)
    } else if (page.window.login === 'forced') await replace(LOGIN)
    else if (stack.length > 1 && page.window.login !== 'optional') back()
  } finally {
    // Only now: until the login is open, other requests of the page may be refused, too.
    asked.delete(page)
  }
}

const BIND = 'pages/public/bind'

const askedForPhone = new WeakSet<OpenPage>()

/** The server wants a phone number first: asked for once a page, and whenever a tap needs it. Who declines may go on. */
export function askForPhone(page: OpenPage, isTap: boolean) {
  if (topPage() !== page || page.path === BIND || (askedForPhone.has(page) && !isTap)) return
  askedForPhone.add(page)
  void push(BIND)
}

/** Whether the mall wants visitors who come by a share to log in at once. */
const isShareLoginMandatory = () => Number(mallSetting.value?.is_share_mandatory_login) === 1

/** Sends a visitor who came by a share to the login, where the mall wants that; waits for page and configuration. */
export function loginAfterShare() {
  const page = topPage()
  if (!page || !mallConfig.value) return void setTimeout(loginAfterShare, 100)
  const pid = page.query.pid ?? session.pid.get()
  // Not on the pages for logging in, registering and binding a phone.
  if (!isShareLoginMandatory() || !pid || session.token.get() || page.path.startsWith('pages/public/')) return
  if (isId(pid)) session.pid.set(pid)
  keepWayBack(page)
  void push(LOGIN)
}

/** A page on the way in closes: who turns back there is not led on by a later login. */
export const forgetWay = (way: Departure) => void (way === 'back' && session.wayBack.remove())

/** The login closes: a visitor who came by a share gets it again where the mall insists on it. */
export const forceLogin = () => void setTimeout(loginAfterShare)

/** After a login: back to the page that asked, or to its address when the login took its place. */
export async function leaveLogin() {
  const address = session.wayBack.get()
  session.wayBack.remove()
  const page = topPage()
  const { back, openAddress } = steps(() => topPage() === page)
  const below = stack.at(-2)
  const isBelow = !address || (below && addressOf(below) === address)
  if (isBelow || !(await openAddress(address, 'replace'))) back()
}
