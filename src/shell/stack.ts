import { reactive, shallowReactive } from 'vue'
import {
  asQuery,
  decoded,
  formatAddress,
  isHarmless,
  parseAddress,
  type Query,
  type Value,
  withoutWords,
} from './address'
import { toast } from './feedback'
import { fetchComponent, type Page, type WindowSettings } from './page'
import type { PagePath } from './page-path'
import { offerRelease } from './renew'

export type PageTable = Partial<Record<PagePath, Page>>
export type Departure = 'back' | 'replace'

export interface ShareCard {
  title?: string
  path: string
  picture?: string
  text?: string
  /** It is on its way. Whoever closes the phone's share sheet has shared nothing. */
  shared?: () => unknown
}

/** Writes the card when it is wanted; what it lacks may have to be asked for first. */
export type CardWriter = () => ShareCard | Promise<ShareCard>

/** What a page asked to be told. */
export interface PageHooks {
  show: Set<() => void>
  hide: Set<() => void>
  unload: Set<(way: Departure) => void>
  back: Set<() => boolean>
  sent: Set<() => void>
  refresh: Set<() => unknown>
  bottom: Set<() => void>
  scroll: Set<(top: number) => void>
  share: Set<CardWriter>
}

export interface OpenPage {
  id: number
  path: PagePath
  query: Query
  page: Page
  /** The page's own copy: titles and colours change while it runs. */
  window: WindowSettings
  hooks: PageHooks
  answer?: (result: unknown) => void
}

export const HOME = 'pages/index/index'

/** The open pages, oldest first; the last one is in front. */
export const stack: OpenPage[] = shallowReactive([])
export const topPage = () => stack.at(-1)

/** Tells the page in front that something may have changed behind its back. */
export const showAnew = () => topPage()?.hooks.show.forEach(run => run())

/** The pages known so far. Without a prototype: "#/constructor" is no page. */
export const pageTable: PageTable = Object.create(null)

/** Puts the row of an address into the table, if there is one. */
let fetchRow: (path: string) => Promise<unknown>
export const fetchRowsWith = (fetch: typeof fetchRow) => (fetchRow = fetch)

// Unlike those that an earlier run left in the browser's history.
let count = Date.now()

/**
 * What an address says to a page: ids, and the texts that its row lets in; the client's own words only where it wrote
 * it.
 */
export const publicQuery = (query: Query, { texts = [], own = [] }: WindowSettings, isForeign = false): Query =>
  Object.fromEntries(
    Object.entries(query)
      .map(([key, value]) => [key, isForeign && !texts.includes(key) ? withoutWords(value) : value] as const)
      .filter(([key, value]) => (own.includes(key) ? !isForeign : isHarmless(key, value, texts))),
  )

function openPage(path: PagePath, page: Page, query: Query, isForeign = false): OpenPage {
  return shallowReactive({
    id: ++count,
    path,
    query: isForeign ? publicQuery(query, page.window, true) : query,
    page,
    window: reactive({ ...page.window }),
    hooks: shallowReactive({
      show: new Set(),
      hide: new Set(),
      unload: new Set(),
      back: new Set(),
      sent: new Set(),
      refresh: new Set(),
      bottom: new Set(),
      scroll: new Set(),
      share: shallowReactive(new Set()),
    }),
  }) as OpenPage
}

/** On a bad network the second try often gets through. */
const findPage = (path: string): Page | undefined | Promise<Page | undefined> =>
  pageTable[path as PagePath] ??
  fetchRow(path)
    .catch(() => fetchRow(path))
    .then(() => pageTable[path as PagePath])

/** A script of the client didn't come. */
export function onLost(error: unknown) {
  console.error(error)
  toast('网络不给力，请稍后再试~')
  void offerRelease()
  return false as const
}

/** Fetches a page before anybody asks for it, so that the tap finds it here. */
export async function prepare(path: PagePath) {
  const page = await findPage(path)
  if (page) await fetchComponent(page)
}

/** Pages that were tapped while their area's rows are still being fetched. */
export const onTheWay = shallowReactive(new Set<string>())

/**
 * Opens a registered page and puts it where `place` says. False: another tap was first, or the network is lost;
 * undefined: there is no such page.
 */
async function travel(
  path: string,
  query: Query,
  place: (open: OpenPage) => void,
  isWanted: () => boolean,
  isForeign = false,
): Promise<boolean | undefined> {
  if (onTheWay.has(path) || !isWanted()) return false
  let page: ReturnType<typeof findPage> | false = findPage(path)
  if (page instanceof Promise) {
    onTheWay.add(path)
    page = await page.catch(onLost)
    onTheWay.delete(path)
  }
  if (!isWanted()) return false
  if (!page) return page
  if (isForeign && page.window.proof) return travel(page.window.proof, {}, place, isWanted)
  place(openPage(path as PagePath, page, query, isForeign))
  return true
}

/** Opens these addresses at once, one over the other; what is covered is drawn when it is shown. */
export async function openAll(addresses: string[]) {
  const pages: OpenPage[] = []
  for (const text of addresses) {
    const { path, query } = parseAddress(text)
    const page = await Promise.resolve(findPage(path)).catch(onLost)
    if (page) pages.push(openPage(path as PagePath, page, query))
  }
  stack.push(...pages)
}

/** Closes the pages from this one up, and hands `result` to whoever asked the lowest of them for it. */
export function close(from: number, way: Departure, result?: unknown) {
  const leaving = stack.splice(from)
  leaving.reverse().forEach(open => {
    open.hooks.unload.forEach(run => run(way))
    open.answer?.(open === leaving.at(-1) ? result : undefined)
  })
}

const over = (open: OpenPage) => void stack.push(open)
const instead = (open: OpenPage) => {
  close(Math.max(0, stack.length - 1), 'replace')
  stack.push(open)
}
const alone = (open: OpenPage) => {
  close(0, 'replace')
  stack.push(open)
}

/** The steps through the pages. They count only while they are wanted, also when the next page was still on its way. */
export function steps(isWanted: () => boolean) {
  const push = (path: PagePath, values?: Record<string, Value>) => travel(path, asQuery(values), over, isWanted)
  const replace = (path: PagePath, values?: Record<string, Value>) => travel(path, asQuery(values), instead, isWanted)
  const restart = (path: PagePath, values?: Record<string, Value>) => travel(path, asQuery(values), alone, isWanted)

  /** Goes back, handing `result` to whoever asked for it with `choose`. A page that stands alone leads home. */
  function back(pages = 1, result?: unknown) {
    if (!isWanted()) return
    if (stack.length > 1) {
      close(Math.max(1, stack.length - pages), 'back', result)
      return
    }
    const { path, window } = topPage() ?? {}
    const home = window?.home ?? HOME
    if (path !== home) void replace(home)
  }

  return {
    push,
    replace,
    restart,
    back,

    /** Shows a page after something was done for it: the one that lies below rather than a second one over it. */
    async returnTo(path: PagePath, values?: Record<string, Value>) {
      const wanted = Object.entries(asQuery(values))
      const isSame = (open: OpenPage) => open.path === path && wanted.every(([key, value]) => open.query[key] === value)
      const at = stack.slice(0, -1).findLastIndex(isSame)
      if (at < 0) await replace(path, values)
      else back(stack.length - 1 - at)
    },

    /** Opens a page that hands a result down; undefined when it goes in any other way. */
    choose: <Result>(path: PagePath, values?: Record<string, Value>): Promise<Result | undefined> =>
      new Promise(resolve => {
        const place = (open: OpenPage) => {
          open.answer = result => resolve(result as Result | undefined)
          stack.push(open)
        }
        void travel(path, asQuery(values), place, isWanted).then(opened => opened || resolve(undefined))
      }),

    /** Opens an address that the mall or this client has written: an entry of a menu, a stored route. */
    openAddress(text: string, how: 'push' | 'replace' | 'restart' = 'push') {
      const { path, query } = parseAddress(text, topPage()?.path)
      return travel(path, query, { push: over, replace: instead, restart: alone }[how], isWanted)
    },

    /** Opens an address that anybody may have written: the browser's, a scanned code, a link within a text. */
    openForeign(text: string) {
      // Some apps escape the "?", too. No path has other signs than these: words of the message may follow.
      const { path, query } = parseAddress(text.includes('?') ? text : decoded(text), topPage()?.path)
      return travel(/^[\w/-]*/.exec(path)![0], query, over, isWanted, true)
    },
  }
}

/** For the phone itself; pages have steps of their own, from `usePage`. */
export const { push, replace, restart, back, openAddress, openForeign } = steps(() => true)

/** Leaves the page in front alone: what lies below was somebody else's. */
export function closeBelow() {
  const top = stack.pop()
  close(0, 'replace')
  if (top) stack.push(top)
}

/** "/pages/goods/detail?proId=5" of an open page, with everything it was given. */
export const addressOf = (open: OpenPage) => formatAddress(open.path, open.query)
