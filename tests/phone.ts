import { duplexPair } from 'node:stream'
import { getNodeText, queries, within } from '@testing-library/dom'
import userEvent from '@testing-library/user-event'
import { closeToast } from 'vant'
import { afterAll, afterEach, expect, vi } from 'vitest'
import { respond } from '../mall/http'
import { connectPhone } from '../mall/live/messenger'
import { findMember, logIn, memberOf } from '../mall/members'
import { type Merchant, openDesk } from '../mall/merchants'
import { type Entry, LOGIN_NEEDED } from '../src/server/endpoint'
import type { MallConfig } from '../src/server/mall'
import { keepMallConfig, mallConfig } from '../src/session/mall-config'
import { session } from '../src/session/session'
import { parseAddress } from '../src/shell/address'
import { pageTable } from '../src/shell/stack'
import { startPhone } from '../src/start'
import { patience } from './patience'

interface Call {
  path: string
  ask: Record<string, unknown>
  headers: Record<string, string>
  answer: () => void
}

export interface OpenOptions {
  /** Mobile number of the member who is logged in; `false` for a visitor. */
  as?: string | false
  /** Opened by a page of the client, which may pass on more than a link. */
  isHanded?: boolean
  /** No page has this address. */
  isMissing?: boolean
  /** The merchant whose desk the member is logged in to. */
  desk?: Merchant
  /** How the mall writes its replies: numbers as text unless given. */
  manner?: keyof typeof manners
}

/** A mall's own words for balance, points and red packets. */
const otherWords: Record<string, string> = { 余额: '零钱', 积分: '星星', 红包: '喜包' }
/**
 * Replaces the words. Not in "剩余额度" and "累积分红", which only contain the letters of 余额 and 积分, nor in "当前余额：", a
 * voucher's balance.
 */
export const inOtherWords = (text: string) =>
  text.replace(/(?<!剩|当前(?=余额：))余额|(?<!累)积分|红包/g, word => otherWords[word]!)

const texts = (_: string, value: unknown) => (typeof value === 'number' ? `${value}` : value)

/** Ids, kinds, states and counts: a mall never leaves them out. */
const CODES =
  /(^|_)(id|code|sign|key|next|status|state|type|count)$|^(is|enable|show|open)(_(?!time)|[A-Z])|[a-z](Id|Status|State|Type)$/

/** The ways in which a real mall may write its replies. */
const manners = {
  words: (_: string, value: unknown) => (typeof value === 'string' ? inOtherWords(value) : value),
  texts,
  /** Only lists, records and `CODES` are filled: texts, dates, pictures and sums are empty. */
  bare: (name: string, value: unknown) =>
    typeof value === 'object' || CODES.test(name) || /^\d+$/.test(name) ? value : '',
  /**
   * `null` for what is empty, a date of zeros for what hasn't happened yet, records with numbered places for lists, and
   * numbers as text.
   */
  nulls(name: string, value: unknown) {
    if (value === '' && /_(at|time)$/.test(name)) return '0000-00-00 00:00:00'
    if (value === '' || (value === 0 && /(num|sales|score)$/.test(name))) return null
    if (!Array.isArray(value)) return texts(name, value)
    return value.length ? { ...value } : null
  },
}

/** A connection to the demo mall's messaging service. */
export function callMessenger() {
  const [near, far] = duplexPair()
  // Like browsers, sends each message in one piece: from Node 26 on, the broker doesn't join the pieces of one.
  near._writev = (pieces, done) => near._write(Buffer.concat(pieces.map(({ chunk }) => chunk as Buffer)), 'utf8', done)
  near.on('close', () => far.destroy())
  far.on('close', () => near.destroy())
  void connectPhone(far)
  return near
}

/** The phone's `WebSocket`. */
const socketOf = (phone: { deaf: boolean }) =>
  class extends EventTarget {
    readonly OPEN = 1
    readyState = 0
    private readonly line = callMessenger()

    constructor() {
      super()
      this.line.on('data', (data: Buffer) => {
        if (phone.deaf) this.close()
        else this.dispatchEvent(new MessageEvent('message', { data: new Uint8Array(data).buffer }))
      })
      this.line.on('close', () => this.dispatchEvent(new Event('close')))
      setTimeout(() => {
        this.readyState = this.OPEN
        this.dispatchEvent(new Event('open'))
      })
    }
    send = (data: Uint8Array) => void this.line.write(data)
    close = () => void this.line.destroy()
  }

/** Keeps the time when a test has a clock of its own. */
const clock = performance.now.bind(performance)

let closePhone: (() => void) | undefined
let waitHere: <Found>(check: () => Found) => Promise<Found>
/** Waits for anything that the phone's own functions don't wait for. */
export const until = <Found>(check: () => Found) => waitHere(check)

/** The mall decides applications and refunds after eight seconds. On a busy machine a test may take longer, so its clock stands still. */
export const stopClock = () => void vi.spyOn(Date, 'now').mockReturnValue(Date.now())
/** Where `tapThere` taps: another place on each phone, or its first tap could be the second half of a double tap. */
let place = 0

afterEach(() => {
  closePhone?.()
  closePhone = undefined
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// A message that closes itself later would fail without a window.
afterAll(async () => {
  vi.useRealTimers()
  closeToast(true)
  await new Promise(left => setTimeout(left, 50))
})

/** Opens the client at an address. The demo mall answers its requests. */
export async function open(
  address: string,
  { as = '13800000001', isHanded, isMissing, desk, manner = 'texts' }: OpenOptions = {},
) {
  closePhone?.()
  place += 50
  // Vant's elements in the body stay: Vant removes them itself when their message closes.
  document.querySelector('.phone')?.remove()
  document.body.insertAdjacentHTML('beforeend', '<div class="phone"><div id="app"></div></div>')
  localStorage.clear()
  sessionStorage.clear()
  if (as) session.token.set(logIn(findMember(as)!))
  if (desk) {
    session.adminToken.set(openDesk(desk))
    session.mchId.set(desk.id)
  }
  const text = `/${address.replace(/^\//, '')}`
  history.replaceState(isHanded ? { depth: 1, id: 0, pages: [text] } : null, '', `#${text}`)

  const calls: Call[] = []
  const held: Call[] = []
  const refusals: string[] = []
  let underWay = 0
  /** Waits for something on the page. Gives up early when the page has rested for five seconds: nothing will come. */
  async function waitFor<Found>(check: () => Found): Promise<Found> {
    let seen = ''
    let since = 0
    const outcome = await vi.waitFor(
      () => {
        try {
          return { found: check() }
        } catch (error) {
          const shown = phone.text()
          if (underWay || shown !== seen || document.querySelector('.fetching')) since = clock()
          seen = shown
          if (clock() - since > patience(5000)) return { error }
          throw error
        }
      },
      { interval: 10 },
    )
    if (!('error' in outcome)) return outcome.found
    const error = outcome.error as Error
    if (refusals.length) error.message += `\nrefused by the mall: ${refusals.join('; ')}`
    throw error
  }
  waitHere = waitFor
  const user = userEvent.setup({ delay: null, advanceTimers: () => {} })

  const phone = {
    user,
    /** While set, the mall's replies wait for `release`. */
    hold: false,
    /** While set, there is no network: no request reaches the mall. */
    get offline() {
      return !navigator.onLine
    },
    set offline(is: boolean) {
      vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(!is)
    },
    /** While set, the mall does what it is asked, and no answer arrives. */
    deaf: false,
    /** The path of an entry whose next answer gets lost. */
    lost: undefined as string | undefined,
    /** Lets the nth waiting reply through, counted from the first that was held. */
    release: (nth: number) => held[nth]!.answer(),
    /** The requests to an entry so far. */
    asked: <Ask, Reply>(entry: Entry<Ask, Reply>) =>
      calls.filter(call => call.path === entry.path).map(call => call.ask as Ask),
    calls,
    /** The mall's refusals, each with path, code and message. */
    refusals,
    /** Waits until the page is drawn and no request is under way. */
    async rests() {
      // At the first look, a new page may not have sent its requests yet.
      let looks = 0
      await vi.waitFor(
        () => {
          expect(++looks).toBeGreaterThan(1)
          expect(phone.top?.querySelector('.scroller > :not(.fetching)')).toBeTruthy()
          expect(underWay).toBe(0)
        },
        { interval: 10 },
      )
    },
    /** Changes the mall's settings once they have arrived: the mall's answer would overwrite them. */
    async setMall(change: (mall: MallConfig) => void) {
      await phone.rests()
      const mall = structuredClone(mallConfig.value!)
      change(mall)
      keepMallConfig(mall)
    },

    /** The page in front. */
    get top() {
      return document.querySelector<HTMLElement>('.page-frame:not(.covered)')!
    },
    text: () => shownText(document.querySelector('.phone')!),
    sees: (text: string | RegExp) =>
      waitFor(() => expect(phone.text()).toMatch(text instanceof RegExp ? text : new RegExp(escaped(text)))),
    misses: (text: string) => waitFor(() => expect(phone.text()).not.toContain(text)),
    /** Finds what a user would tap: a button, link, tab or picture by its name, anything else by its text. */
    find: (name: string | RegExp) => waitFor(() => findControl(name)),
    /** Waits for an element that a name can't tell from others. */
    element: (selector: string) =>
      waitFor(() => {
        const found = document.querySelector<HTMLElement>(selector)
        expect(found).toBeTruthy()
        return found!
      }),
    async tap(name: string | RegExp) {
      await user.click(await phone.find(name))
    },
    /** Taps with a position, the same until the next `open`: two quick taps count as a double tap. */
    async tapThere(name: string | RegExp) {
      // A separate user: the taps of the other one have no position.
      const finger = userEvent.setup({ delay: null, advanceTimers: () => {} })
      const coords = { clientX: 300, clientY: place }
      await finger.pointer({ keys: '[MouseLeft]', target: await phone.find(name), coords })
    },
    async type(label: string | RegExp, text: string) {
      const field = await waitFor(() => findField(label))
      await user.clear(field)
      if (text) await user.type(field, text)
    },
    async typePassword(digits = '123456') {
      await phone.sees('请输入支付密码')
      for (const digit of digits) await phone.tap(digit)
      await phone.misses('请输入支付密码')
    },
    /** The browser's own back. */
    async back() {
      history.back()
      await new Promise(done => setTimeout(done, 20))
    },
    /** The browser's reload: storage and history stay, everything else is lost. */
    async reload() {
      closePhone?.()
      closePhone = await startPhone('#app')
    },
    /** Leaves the client for another app. Android ends the whole browser meanwhile, and what its tabs had stored is lost. */
    async leaveAndReload() {
      const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
      document.dispatchEvent(new Event('visibilitychange'))
      hidden.mockRestore()
      sessionStorage.clear()
      await phone.reload()
      await phone.rests()
    },
    address: () => location.hash.slice(1),
  }

  // Of chosen pictures, happy-dom loads only those with such an address.
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('data:,')
  vi.stubGlobal('fetch', async (url: string, init: RequestInit = {}) => {
    const { pathname, searchParams } = new URL(url, 'http://phone')
    const method = init.method ?? 'GET'
    const ask =
      typeof init.body === 'string'
        ? (JSON.parse(init.body) as Record<string, unknown>)
        : Object.fromEntries([...searchParams].map(([key, value]) => [key, value]))
    const call: Call = {
      path: pathname.replace('/mall/', ''),
      ask,
      headers: { ...(init.headers as Record<string, string>) },
      answer: () => {},
    }
    calls.push(call)
    if (phone.offline) throw new TypeError('offline')
    underWay++
    if (phone.hold)
      await new Promise<void>(done => {
        call.answer = done
        held.push(call)
      })
    const upload = init.body instanceof FormData
    const answered = upload
      ? { status: 200, type: 'application/json', body: uploaded(call.headers) }
      : await respond(method, url, call.headers, Buffer.from(String(init.body ?? '')))
    // Later, so that the page can react to the answer first.
    setTimeout(() => underWay--)
    const isLost = phone.lost === call.path
    if (isLost) phone.lost = undefined
    if (isLost || phone.deaf) throw new TypeError('connection lost')
    const { code, msg } = JSON.parse(String(answered!.body)) as { code: number; msg: string }
    if (code !== 0) refusals.push(`${call.path}: ${code} ${msg}`)
    // Replies of payment apps, and downloads, stay as they are.
    const isMall = 'x-app-platform' in call.headers
    const body = isMall ? JSON.stringify(JSON.parse(`${answered!.body}`, manners[manner])) : `${answered!.body}`
    return new Response(body, {
      status: answered!.status,
      headers: { 'content-type': answered!.type },
    })
  })

  vi.stubGlobal('WebSocket', socketOf(phone))

  closePhone = await startPhone('#app')
  // The client itself would open home without a word.
  const { path } = parseAddress(text)
  if (!isMissing && !(path in pageTable)) throw new Error(`no page has the address ${path}`)
  // The first tap: before it, the browser's history gets no further entries.
  document.body.click()
  return phone
}

export type Phone = Awaited<ReturnType<typeof open>>

/** The next answer of this entry gets lost, after the mall has done what it was asked. */
export const loses = (phone: Phone, { path }: { path: string }) => void (phone.lost = path)

let uploads = 0
const uploaded = (headers: Record<string, string>) =>
  JSON.stringify(
    memberOf(headers['x-access-token'])
      ? { code: 0, msg: 'ok', data: { id: ++uploads, url: `/mall/pictures/upload-${uploads}` } }
      : { code: LOGIN_NEEDED, msg: '请先登录', data: null },
  )

const escaped = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** What is leaving the screen has closed already, though a busy machine still draws it for a while. */
const isShown = (element: Element) =>
  !element.closest(
    '.covered, [class*="-leave-active"], [style*="display: none"], [aria-hidden="true"], [hidden], [inert]',
  )

function shownText(node: Node): string {
  if (node instanceof Element && (/^(STYLE|SCRIPT)$/.test(node.tagName) || !isShown(node))) return ''
  if (node.nodeType === Node.TEXT_NODE) return node.textContent ?? ''
  return [...node.childNodes]
    .map(shownText)
    .join(node instanceof Element && node.tagName === 'SPAN' ? '' : ' ')
    .replace(/ +/g, ' ')
}

const phoneQueries = () => within<typeof queries>(document.querySelector<HTMLElement>('.phone')!)

/** In a pop-up the last match counts: the topmost one was drawn last. */
function findControl(name: string | RegExp): Element {
  const all = phoneQueries()
  const matches = (['button', 'tab', 'link', 'checkbox', 'radio', 'switch', 'option', 'menuitem'] as const)
    .flatMap(role => all.queryAllByRole(role, { name, hidden: true }))
    .concat(
      all.queryAllByLabelText(name),
      all.queryAllByText((_, element) => matchesText(element, name)),
    )
    .filter(isShown)
  const found = matches.filter(element => element.closest('.van-popup')).at(-1) ?? matches[0]
  if (!found) {
    const labelled = [...document.querySelectorAll('.phone [aria-label]')].filter(isShown)
    const labels = labelled.map(element => element.getAttribute('aria-label')).join(', ')
    throw new Error(
      `nothing to tap named ${name} in: ${shownText(document.querySelector('.phone')!)}; labels: ${labels}`,
    )
  }
  return found.closest('button, a, label') ?? found
}

const matchesText = (element: Element | null, name: string | RegExp) => {
  const text = element ? getNodeText(element as HTMLElement).trim() : ''
  return typeof name === 'string' ? text === name : name.test(text)
}

function findField(label: string | RegExp): Element {
  const all = phoneQueries()
  const found = [...all.queryAllByLabelText(label), ...all.queryAllByPlaceholderText(label)]
    .filter(element => /^(INPUT|TEXTAREA)$/.test(element.tagName) && isShown(element))
    .at(-1)
  if (!found) throw new Error(`no field ${label} in: ${shownText(document.querySelector('.phone')!)}`)
  return found
}
