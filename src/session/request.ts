import { DESK_LOGIN_NEEDED, type Endpoint, LOGIN_NEEDED, PHONE_NEEDED } from '@/server/endpoint'
import { apiRoot, mallId } from '@/settings'
import { noteChange } from '@/shell/changes'
import { noteTime } from '@/shell/clock'
import { cover } from '@/shell/cover'
import { showLoading, toast } from '@/shell/feedback'
import { type OpenPage, runOnShow, topPage } from '@/shell/stack'
import { dropExpiredLogin, rememberMember } from './member'
import { readReply } from './read-reply'
import { deskOfTab, isId, isLogin, session } from './session'

/** The body of every reply of the mall server. */
export interface Envelope<Data> {
  code: number
  msg: string
  data: Data
}

/** The mall has answered with another code than 0. Refusals by the client itself have code 1. */
export class Refused extends Error {
  readonly code: number
  readonly msg: string
  /** False when the mall gave no reason: `msg` is a general one then. */
  readonly hasReason: boolean
  readonly data: unknown

  constructor({ code, msg, data }: Envelope<unknown>) {
    super(`${code}: ${msg}`)
    this.code = code
    this.msg = msg || '出错啦~'
    this.hasReason = Boolean(msg)
    this.data = data
  }
}

/**
 * No answer came, or none that could be read. `isShown`: a message was shown, or the request was `quiet`. `isTurnedAway`:
 * the web server in front of the mall has refused the request, so the mall has done nothing.
 */
export class Unanswered extends Error {
  readonly isShown: boolean
  readonly msg: string
  readonly isTurnedAway: boolean

  constructor(cause: unknown, isShown = false, msg = '网络不给力，请稍后再试~', isTurnedAway = false) {
    super('unanswered', { cause })
    this.isShown = isShown
    this.msg = msg
    this.isTurnedAway = isTurnedAway
  }
}

/** The answer is of no use any more: the member, the merchant's desk or the page has changed since the request. */
export class Outdated extends Error {}

export interface Options {
  /**
   * Covers the page until the answer is here, with this text or "请稍候...". Unless the request has changed something, its
   * answer is dropped when another page is in front by then.
   */
  loading?: boolean | string
  /** Shows no message when the server fails. */
  quiet?: boolean
  /** Not caused by the user: no message, and no login page when the login has expired. */
  background?: boolean
  /** Ends the request, in place of the usual time limit. */
  until?: AbortSignal
  /** Sent in place of the stored token: a login that isn't complete yet. */
  token?: string
  /** Where the link that led here was shared. Sent in place of the stored value. */
  source?: number | string
}

const TIME_OUT = 60_000

/** Links may bring values that no header can hold: these count as none. */
const headerText = (value: unknown, none: string) => {
  const text = String(value ?? '')
  return /^[\x20-\x7E]+$/.test(text) ? text : none
}

const idText = (value: unknown, none: string) => (isId(value) ? String(value) : none)

/**
 * The headers that say who asks; without arguments, a visitor of the client's own mall. `x-parent-id` is -1 when nobody
 * has shared a link, `x-source` 0 when none was opened.
 */
export const headersOf = ({
  mall,
  token,
  desk,
  referrer,
  source,
}: Partial<Record<'mall' | 'token' | 'desk' | 'referrer' | 'source', unknown>> = {}) => ({
  'content-type': 'application/json',
  'x-mall-id': headerText(mall, String(mallId)),
  'x-access-token': headerText(token, ''),
  'mch-access-token': headerText(desk, ''),
  'x-parent-id': idText(referrer, '-1'),
  'x-source': idText(source, '0'),
  'x-app-platform': 'app',
})

/** The headers with what is stored here: the logins, the mall, the referrer and the source. */
export function ownHeaders({ token = session.token.get(), source = session.source.get() }: Options = {}) {
  const desk = session.adminToken.get()
  // A link may have named another mall, but a login is sent to the client's own mall only.
  const mall = token || desk ? mallId : session.mallId.get()
  return headersOf({ mall, token, desk, referrer: session.referrer.get(), source })
}

const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

const queryOf = (ask: object = {}) => {
  const fields = Object.entries(ask).filter(([, value]) => value != null)
  return fields.length ? `?${new URLSearchParams(fields.map(([key, value]) => [key, asText(value)]))}` : ''
}

const SECRET = /token|password|passwork|pwd|card|mobile|phone|id_no|push_url|usersig|address|user_?name|linkman/i

/** Logs replies while developing, without passwords and personal data. */
function log(path: string, reply: unknown) {
  if (!import.meta.env.DEV || import.meta.env.VITEST) return
  const shown = JSON.stringify(reply, (key, value) => (SECRET.test(key) && typeof value !== 'object' ? '***' : value))
  console.debug('请求到的数据：', path, JSON.parse(shown ?? 'null'))
}

declare global {
  interface Window {
    /** The home page's first request: index.html sends it before the scripts are here. */
    firstQuestion?: { address: string; headers: string; reply: Promise<Response> }
  }
}

/** The answer to the home page's first request, once, if that had the same address and headers. */
function takeFirstAnswer(address: string, { headers }: RequestInit) {
  const first = window.firstQuestion
  if (first?.address !== address) return undefined
  delete window.firstQuestion
  return first.headers === JSON.stringify(headers) ? first.reply : undefined
}

/** Sends a request and reads the reply's envelope. For `request` and `uploadFile` only. */
export async function send<Reply>(
  address: string,
  init: RequestInit,
  { quiet, until = AbortSignal.timeout(TIME_OUT) }: Pick<Options, 'quiet' | 'until'>,
): Promise<Envelope<Reply>> {
  const isSameMember = rememberMember()
  // Compares this tab's member with the stored one, which another tab may have changed.
  if (!isSameMember()) throw new Outdated()
  let reply: Response
  try {
    reply = (await takeFirstAnswer(address, init)) ?? (await fetch(address, { ...init, signal: until }))
  } catch (error) {
    throw new Unanswered(error)
  }
  noteTime(reply.headers.get('date'))
  // A gateway's error doesn't say whether the mall has done what it was asked.
  if (reply.status >= 500) {
    if (!quiet) toast('服务错误~')
    throw new Unanswered(reply, true)
  }
  let envelope: Envelope<Reply>
  try {
    envelope = readReply(await reply.text())
    if (!/^-?\d+$/.test(`${envelope.code}`)) throw new TypeError('an answer without a code')
    envelope.code = Number(envelope.code)
  } catch (error) {
    // Shows the mall's operator what came instead: an error page of the web server, half an answer.
    console.error(`${reply.status} ${reply.headers.get('content-type')} ${address.split('?')[0]}`, error)
    // The web server in front of the mall limits the size of uploads.
    if (reply.status === 413) return { code: 413, msg: '文件太大，请换一个小一点的', data: null as never }
    const text = reply.status === 429 ? '当前访问人数较多，请稍后再试' : reply.status >= 400 ? '出错啦~' : undefined
    throw new Unanswered(error, false, text, reply.status >= 400)
  }
  if (!isSameMember()) throw new Outdated()
  return envelope
}

// Loaded when they are needed: home starts without them.
const prompts = () => import('./login-prompt')
const desks = () => import('./desk')

/** Stops a desk's request when another tab has logged in to another merchant's desk. */
function mustBeSameDesk() {
  const id = session.mchId.get()
  if (id === undefined) return
  if (Number(deskOfTab.get() ?? id) === Number(id)) return void deskOfTab.set(id)
  void desks().then(({ leaveFormerDesk }) => leaveFormerDesk())
  throw new Outdated()
}

/**
 * Opens the login, or the page that binds a phone number, if the mall wants that for what `page` asked. `isTap`: the
 * user has just done something. `stays`: the page stays open without a login, since it holds what was typed.
 */
export function leadToLogin(code: number, page: OpenPage, { isTap = false, stays = false } = {}) {
  if (code === LOGIN_NEEDED) {
    dropExpiredLogin()
    void prompts().then(({ askForLogin }) => askForLogin(page, stays))
  } else if (code === PHONE_NEEDED) void prompts().then(({ askForPhone }) => askForPhone(page, isTap))
}

/** Sends one request and resolves with the whole envelope, whatever its code. */
export async function request<Ask, Reply>(
  to: Endpoint<Ask, Reply>,
  ask?: Ask,
  options: Options = {},
): Promise<Envelope<Reply>> {
  const { loading, background, quiet = background, token = session.token.get() } = options
  const headers = ownHeaders(options)
  const page = topPage()
  const desk = session.adminToken.get()
  if (to.atDesk) mustBeSameDesk()
  // During a deal the next page is covered, too: the same deal could be made again from there.
  const uncover = loading && (to.isDeal ? showLoading : cover)(loading === true ? undefined : loading)
  try {
    const fields = (to.atDesk ? { ...ask, mch_id: session.mchId.get() } : (ask ?? undefined)) as object | undefined
    const reply = await send<Reply>(
      apiRoot + to.path + (to.method === 'GET' ? queryOf(fields) : ''),
      to.method === 'GET'
        ? // For GET alone, since POST is never cached. With this option browsers also forget preflights to another origin.
          { headers, cache: 'no-store' }
        : { method: 'POST', headers, body: JSON.stringify(fields ?? {}) },
      { quiet, until: options.until },
    )
    log(to.path, reply)
    // The desk's login has changed since the request.
    if (to.atDesk && desk !== session.adminToken.get()) throw new Outdated()
    // The login page in front deals with refusals of its own login.
    if (options.token || background || !page) return reply
    // The refusal was for an older login.
    if (reply.code === LOGIN_NEEDED && isLogin() && token !== session.token.get())
      return await request(to, ask, options)
    leadToLogin(reply.code, page, { isTap: Boolean(to.changes) })
    if (reply.code === DESK_LOGIN_NEEDED) {
      if (desk === session.adminToken.get()) void desks().then(({ askForDeskLogin }) => askForDeskLogin(page))
      throw new Outdated()
    }
    // The dialog or sheet that needs the answer would open over another page. The page that asked loads its
    // data again when it is shown.
    if (loading && !to.changes && topPage() !== page) {
      noteChange()
      throw new Outdated()
    }
    if (to.changes && reply.code === 0) page.hooks.sent.forEach(run => run())
    return reply
  } finally {
    // Also after a refusal: the page may have shown old data.
    if (to.changes) noteChange()
    // The page that is in front by now may have asked before the change.
    if (to.changes && topPage() !== page) runOnShow()
    if (uncover) uncover()
  }
}

interface CallOptions extends Options {
  /** Shows the mall's message. */
  showsMessage?: boolean
}

let emptyAnswers = 0
/** Grows with each answer that has code 0 and no data. `watchForEmptyAnswer` uses it to explain errors of pages. */
export const emptyAnswerCount = () => emptyAnswers

/** The data of a reply with code 0; every other code is thrown as `Refused`. */
export function askMall<Reply>(to: Endpoint<void, Reply>, ask?: undefined, options?: CallOptions): Promise<Reply>
export function askMall<Ask, Reply>(to: Endpoint<Ask, Reply>, ask: NoInfer<Ask>, options?: CallOptions): Promise<Reply>
export async function askMall<Ask, Reply>(to: Endpoint<Ask, Reply>, ask?: Ask, options?: CallOptions) {
  const reply = await request(to, ask, options)
  if (reply.code !== 0) throw new Refused(reply)
  if (options?.showsMessage) toast(reply.msg || '操作成功')
  // `{ detail: null }` counts, too: `readReply` has removed what is null.
  if (!Object.keys(reply.data ?? {}).length) emptyAnswers++
  return reply.data
}

/** Whether a login, or the page that binds a phone number, has opened for a refusal: it needs no message. */
export const hasLedToLogin = ({ code }: Refused) => code === LOGIN_NEEDED || code === PHONE_NEEDED

/** Shows the user why something failed. */
export function showError(error: unknown) {
  if (error instanceof Refused) {
    if (!hasLedToLogin(error)) toast(error.msg)
  } else if (error instanceof Unanswered) {
    if (!error.isShown) toast(error.msg)
  } else if (!(error instanceof Outdated)) {
    console.error(error)
    toast('出错啦~')
  }
}
