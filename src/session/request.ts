import { watch } from 'vue'
import { showLoading, toast } from '@/shell/feedback'
import { noteChange } from '@/shell/changes'
import { noteTime } from '@/shell/clock'
import { showAnew, topPage } from '@/shell/stack'
import type { Endpoint } from '@/server/endpoint'
import { expire, rememberMember } from './member'
import { readReply } from './read-reply'
import { isId, isLogin, session, tabsDesk } from './session'
import { apiRoot, mallId } from '@/settings'

/** The body of every reply of the mall server. */
export interface Envelope<Data> {
  code: number
  msg: string
  data: Data
}

/** The server said no. */
export class Refused extends Error {
  readonly code: number
  readonly msg: string
  /** False where the mall gave no reason: a page may have better words for it than `msg` has then. */
  readonly isExplained: boolean
  readonly data: unknown

  constructor({ code, msg, data }: Envelope<unknown>) {
    super(`${code}: ${msg}`)
    this.code = code
    this.msg = msg || '出错啦~'
    this.isExplained = Boolean(msg)
    this.data = data
  }
}

/** No answer came, or none that could be read. `told`: the user knows already. */
export class Unanswered extends Error {
  readonly told: boolean
  readonly msg: string

  constructor(cause: unknown, told = false, msg = '网络不给力，请稍后再试~') {
    super('unanswered', { cause })
    this.told = told
    this.msg = msg
  }
}

/** The answer came after the phone had passed to somebody else: it is nobody's business any more. */
export class Outdated extends Error {}

export interface Options {
  /**
   * Covers the page with this text, else "请稍候...", until the answer is here. An answer that changes nothing is dropped
   * when another page is in front by then.
   */
  loading?: boolean | string
  /** Asked in the background: the user hears nothing of a server that fails. */
  quiet?: boolean
  /** Nothing that the user does needs it: a login that has ended shows with what does. */
  background?: boolean
  /** Ends the question, in place of the usual time. */
  until?: AbortSignal
  /** Asks for another login than the phone's own: one that is only just beginning. */
  token?: string
  /** What has led to it, in place of what brought the shopper here. */
  source?: number | string
}

type Method = 'GET' | 'POST'

const TIME_OUT = 60_000

/** A value that can't stand in a header, as a link may bring it, counts as none. */
const headerText = (value: unknown, none: string) => {
  const text = String(value ?? '')
  return /^[\x20-\x7E]+$/.test(text) ? text : none
}

const idText = (value: unknown, none: string) => (isId(value) ? String(value) : none)

/** What a request says of who asks; by itself, a visitor of the client's own mall. */
export const headersOf = ({
  mall,
  token,
  desk,
  pid,
  source,
}: Partial<Record<'mall' | 'token' | 'desk' | 'pid' | 'source', unknown>> = {}) => ({
  'content-type': 'application/json',
  'x-mall-id': headerText(mall, String(mallId)),
  'x-access-token': headerText(token, ''),
  'mch-access-token': headerText(desk, ''),
  'x-parent-id': idText(pid, '-1'),
  'x-source': idText(source, '0'),
  'x-app-platform': 'app',
})

export function ownHeaders({ token = session.token.get(), source = session.source.get() }: Options = {}) {
  const desk = session.adminToken.get()
  // Visitors may look around at another mall; no login goes there.
  const mall = token || desk ? mallId : session.mallId.get()
  return headersOf({ mall, token, desk, pid: session.pid.get(), source })
}

const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

const queryOf = (ask: object = {}) => {
  const fields = Object.entries(ask).filter(([, value]) => value != null)
  return fields.length ? `?${new URLSearchParams(fields.map(([key, value]) => [key, asText(value)]))}` : ''
}

const SECRET = /token|password|passwork|pwd|card|mobile|phone|id_no|push_url|usersig|address|user_?name|linkman/i

/** The log of replies, in development only, without what is nobody's business. */
function log(path: string, reply: unknown) {
  if (!import.meta.env.DEV || import.meta.env.VITEST) return
  const shown = JSON.stringify(reply, (key, value) => (SECRET.test(key) && typeof value !== 'object' ? '***' : value))
  console.debug('请求到的数据：', path, JSON.parse(shown ?? 'null'))
}

declare global {
  interface Window {
    /** What the document's head has asked already, before there were scripts. */
    firstQuestion?: { address: string; headers: string; reply: Promise<Response> }
  }
}

/** The answer to the first question, once, if it was the same one. */
function takeFirstAnswer(address: string, { headers }: RequestInit) {
  const first = window.firstQuestion
  if (first?.address !== address) return undefined
  delete window.firstQuestion
  return first.headers === JSON.stringify(headers) ? first.reply : undefined
}

/** What no page calls: `request` and `uploadFile` do. */
export async function send<Reply>(
  address: string,
  init: RequestInit,
  quiet = false,
  until = AbortSignal.timeout(TIME_OUT),
): Promise<Envelope<Reply>> {
  const isStillTheirs = rememberMember()
  if (!isStillTheirs()) throw new Outdated()
  let reply: Response
  try {
    reply = (await takeFirstAnswer(address, init)) ?? (await fetch(address, { ...init, signal: until }))
  } catch (error) {
    throw new Unanswered(error)
  }
  noteTime(reply.headers.get('date'))
  // Whether the mall did what it was asked, a gateway's error doesn't say.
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
    // For who runs the mall: a page of the web server, half an answer.
    console.error(`${reply.status} ${reply.headers.get('content-type')} ${address.split('?')[0]}`, error)
    // The web server before the mall lets nothing that large through.
    if (reply.status === 413) return { code: 413, msg: '文件太大了', data: null as never }
    throw new Unanswered(error, false, reply.status === 429 ? '人太多了，请稍后再试' : undefined)
  }
  if (!isStillTheirs()) throw new Outdated()
  return envelope
}

// Home needs none of it: it is here a second after the start.
const prompts = () => import('./login-prompt')
const desks = () => import('./desk')

/** Covers the page that waits, and no other one that comes to the front meanwhile. */
export function cover(text?: string) {
  const uncover = showLoading(text)
  const stop = watch(topPage, uncover, { flush: 'sync' })
  return () => {
    stop()
    uncover()
  }
}

/** What this tab shows is one merchant's. When another tab has opened another one's desk, this one follows. */
function mustBeSameDesk() {
  const id = session.mchId.get()
  if (id === undefined) return
  tabsDesk.mchId ??= id
  if (Number(tabsDesk.mchId) === Number(id)) return
  void desks().then(({ leaveFormerDesk }) => leaveFormerDesk(id))
  throw new Outdated()
}

/** Sends one request and resolves with the whole envelope, whatever its code. */
export async function request<Ask, Reply>(
  method: Method,
  to: Endpoint<Ask, Reply>,
  ask?: Ask,
  options: Options = {},
): Promise<Envelope<Reply>> {
  const { loading, background, quiet = background, token = session.token.get() } = options
  const headers = ownHeaders(options)
  const page = topPage()
  const desk = session.adminToken.get()
  if (to.atDesk) mustBeSameDesk()
  // A deal covers the next page, too: there it might be made again.
  const done = loading && (to.sentBy ? showLoading : cover)(loading === true ? undefined : loading)
  try {
    const fields = (to.atDesk ? { ...ask, mch_id: session.mchId.get() } : (ask ?? undefined)) as object | undefined
    const reply = await send<Reply>(
      apiRoot + to.path + (method === 'GET' ? queryOf(fields) : ''),
      method === 'GET'
        ? // What is posted is never cached; with this, a mall on another origin would be asked for leave each time.
          { headers, cache: 'no-store' }
        : { method, headers, body: JSON.stringify(fields ?? {}) },
      quiet,
      options.until,
    )
    log(to.path, reply)
    // The desk's login has changed since the question.
    if (to.atDesk && desk !== session.adminToken.get()) throw new Outdated()
    // A login that is only just beginning has its own page in front.
    if (options.token || background || !page) return reply
    if (reply.code === -1) {
      // That no was for an older login: the newer one may.
      if (isLogin() && token !== session.token.get()) return await request(method, to, ask, options)
      expire()
      void prompts().then(({ askForLogin }) => askForLogin(page))
    } else if (reply.code === 2) void prompts().then(({ askForPhone }) => askForPhone(page, Boolean(to.changes)))
    else if (reply.code === -3) {
      if (desk === session.adminToken.get()) void desks().then(({ askForDeskLogin }) => askForDeskLogin(page))
      throw new Outdated()
    }
    // It was to open a question or a sheet, which would lie over another page now. Its own asks again when it is shown.
    if (loading && !to.changes && topPage() !== page) {
      noteChange()
      throw new Outdated()
    }
    if (to.changes && reply.code === 0) page.hooks.sent.forEach(run => run())
    return reply
  } finally {
    // Also after a refusal: what was tapped may no longer be true.
    if (to.changes) noteChange()
    // Who has gone elsewhere meanwhile sees a page that asked before this was done.
    if (to.changes && topPage() !== page) showAnew()
    if (done) done()
  }
}

interface CallOptions extends Options {
  /** Shows what the mall said of it. */
  say?: boolean
}

interface Caller {
  <Reply>(to: Endpoint<void, Reply>, ask?: undefined, options?: CallOptions): Promise<Reply>
  <Ask, Reply>(to: Endpoint<Ask, Reply>, ask: NoInfer<Ask>, options?: CallOptions): Promise<Reply>
}

let emptyAnswers = 0
/** Grows when the mall says yes, and has nothing there. */
export const emptyAnswerCount = () => emptyAnswers

const caller = (method: Method): Caller => {
  return async <Ask, Reply>(to: Endpoint<Ask, Reply>, ask?: Ask, options?: CallOptions) => {
    const reply = await request(method, to, ask, options)
    if (reply.code !== 0) throw new Refused(reply)
    if (options?.say) toast(reply.msg || '操作成功')
    // Its record was null: what is left has no fields.
    if (!Object.keys(reply.data ?? {}).length) emptyAnswers++
    return reply.data
  }
}

/** The data of a reply with code 0; every other code is thrown as `Refused`. */
export const get = caller('GET')
export const post = caller('POST')

/** The one place that tells the user of a failure. -1 and 2 are answered already: by the login and the phone binding. */
export function tell(error: unknown) {
  if (error instanceof Refused) {
    if (error.code !== -1 && error.code !== 2) toast(error.msg)
  } else if (error instanceof Unanswered) {
    if (!error.told) toast(error.msg)
  } else if (!(error instanceof Outdated)) {
    console.error(error)
    toast('出错啦~')
  }
}
