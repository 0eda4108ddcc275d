import { reactive, shallowReactive } from 'vue'
import {
  asQuery,
  decoded,
  formatAddress,
  isPublic,
  parseAddress,
  type Query,
  type Value,
  withoutTrailingText,
} from './address'
import { toast } from './feedback'
import { fetchComponent, type Page, type WindowSettings } from './page'
import type { PagePath } from './page-path'
import { offerNewerRelease } from './renew'

export type PageTable = Partial<Record<PagePath, Page>>
export type Departure = 'back' | 'replace'

export interface ShareCard {
  title?: string
  path: string
  picture?: string
  text?: string
  /** Called once the card has been shared or copied, but not when the user closes the share sheet. */
  shared?: () => unknown
}

/** Writes the card when it is needed, and may load data for that. */
export type CardWriter = () => ShareCard | Promise<ShareCard>

/** Functions that a page has registered with `usePage`. */
export interface PageHooks {
  show: Set<() => void>
  hide: Set<() => void>
  unload: Set<(way: Departure) => void>
  back: Set<() => boolean>
  /** The mall has accepted a change that was sent from the page. */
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
  /** A copy for this page, which may change its title and colours. */
  window: WindowSettings
  hooks: PageHooks
  /** Receives the result that the page closes with, if another page has opened it with `choose`. */
  answer?: (result: unknown) => void
}

export const HOME = 'pages/index/index'

/** The open pages; the last one is in front. */
export const stack: OpenPage[] = shallowReactive([])
export const topPage = () => stack.at(-1)

/** Runs the front page's `onShow`: something may have changed. */
export const runOnShow = () => topPage()?.hooks.show.forEach(run => run())

/** Whether the page's `onBack` keeps it open when the user goes back, such as to ask first. */
export const refusesBack = (page?: OpenPage) => [...(page?.hooks.back ?? [])].some(run => run())

/** The rows that are loaded. Without a prototype: "#/constructor" is no page. */
export const pageTable: PageTable = Object.create(null)

/** Loads the row of an address into the table, if there is one. Set by start.ts: the shell doesn't know the areas. */
let fetchRow: (path: string) => Promise<unknown>
export const fetchRowsWith = (fetch: typeof fetchRow) => (fetchRow = fetch)

// Different from the ids that an earlier run has left in the browser's history.
let lastId = Date.now()

/**
 * The part of a query that an address may hold: ids, the texts that the page's row names, and `clientTexts` unless
 * somebody else may have written the address.
 */
export const publicQuery = (
  query: Query,
  { linkTexts = [], clientTexts = [] }: WindowSettings,
  isForeign = false,
): Query =>
  Object.fromEntries(
    Object.entries(query)
      .map(([key, value]) => [key, isForeign && !linkTexts.includes(key) ? withoutTrailingText(value) : value] as const)
      .filter(([key, value]) => (clientTexts.includes(key) ? !isForeign : isPublic(key, value, linkTexts))),
  )

function openPage(path: PagePath, page: Page, query: Query, isForeign = false): OpenPage {
  return shallowReactive({
    id: ++lastId,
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

/** Finds the row of an address. Tries twice to load it: on a bad network that often helps. */
const findPage = (path: string): Page | undefined | Promise<Page | undefined> =>
  pageTable[path as PagePath] ??
  fetchRow(path)
    .catch(() => fetchRow(path))
    .then(() => pageTable[path as PagePath])

/** Shows that one of the client's scripts couldn't be loaded. */
export function showLoadError(error: unknown) {
  console.error(error)
  toast('网络不给力，请稍后再试~')
  void offerNewerRelease()
  return false as const
}

/** Loads a page that is likely to be opened next. */
export async function preload(path: PagePath) {
  const page = await findPage(path)
  if (page) await fetchComponent(page)
}

/** Paths whose rows are still loading. */
export const loadingPaths = shallowReactive(new Set<string>())

/**
 * Finds the page of a path and hands it to `place`. False when another tap was first or the network is lost; undefined
 * when there is no such page.
 */
async function travel(
  path: string,
  query: Query,
  place: (open: OpenPage) => void,
  isWanted: () => boolean,
  isForeign = false,
): Promise<boolean | undefined> {
  if (loadingPaths.has(path) || !isWanted()) return false
  let page: ReturnType<typeof findPage> | false = findPage(path)
  if (page instanceof Promise) {
    loadingPaths.add(path)
    page = await page.catch(showLoadError)
    loadingPaths.delete(path)
  }
  if (!isWanted()) return false
  if (!page) return page
  if (isForeign && page.window.proof) return travel(page.window.proof, {}, place, isWanted)
  place(openPage(path as PagePath, page, query, isForeign))
  return true
}

/** Opens several addresses at once, one over the other. */
export async function openAll(addresses: string[]) {
  const pages: OpenPage[] = []
  for (const text of addresses) {
    const { path, query } = parseAddress(text)
    const page = await Promise.resolve(findPage(path)).catch(showLoadError)
    if (page) pages.push(openPage(path as PagePath, page, query))
  }
  stack.push(...pages)
}

/** Closes the pages from this index up. `result` goes to the page that has opened the lowest of them with `choose`. */
export function close(from: number, way: Departure, result?: unknown) {
  const leaving = stack.splice(from)
  leaving.reverse().forEach(open => {
    open.hooks.unload.forEach(run => run(way))
    open.answer?.(open === leaving.at(-1) ? result : undefined)
  })
}

const placeOnTop = (open: OpenPage) => void stack.push(open)
const replaceTop = (open: OpenPage) => {
  close(Math.max(0, stack.length - 1), 'replace')
  stack.push(open)
}
const replaceAll = (open: OpenPage) => {
  close(0, 'replace')
  stack.push(open)
}

/** Navigation that does nothing unless `isWanted`, also after the next page has been loaded. */
export function navigationWhile(isWanted: () => boolean) {
  const push = (path: PagePath, values?: Record<string, Value>) => travel(path, asQuery(values), placeOnTop, isWanted)
  const replace = (path: PagePath, values?: Record<string, Value>) =>
    travel(path, asQuery(values), replaceTop, isWanted)
  const restart = (path: PagePath, values?: Record<string, Value>) =>
    travel(path, asQuery(values), replaceAll, isWanted)

  /**
   * Goes back. `result` goes to the page that has opened this one with `choose`. Without a page below, the
   * page's `backFallback` opens, or home.
   */
  function back(pages = 1, result?: unknown) {
    if (!isWanted()) return
    if (stack.length > 1) {
      close(Math.max(1, stack.length - pages), 'back', result)
      return
    }
    const { path, window } = topPage() ?? {}
    const fallback = window?.backFallback ?? HOME
    if (path !== fallback) void replace(fallback)
  }

  return {
    push,
    replace,
    restart,
    back,

    /** Goes back to a page if it is open below; otherwise opens it in place of this one. */
    async returnTo(path: PagePath, values?: Record<string, Value>) {
      const wanted = Object.entries(asQuery(values))
      const isSame = (open: OpenPage) => open.path === path && wanted.every(([key, value]) => open.query[key] === value)
      const index = stack.slice(0, -1).findLastIndex(isSame)
      if (index < 0) return replace(path, values)
      back(stack.length - 1 - index)
      return true
    },

    /** Opens a page and resolves with the result of its `back`; undefined when it closes in another way. */
    choose: <Result>(path: PagePath, values?: Record<string, Value>): Promise<Result | undefined> =>
      new Promise(resolve => {
        const place = (open: OpenPage) => {
          open.answer = result => resolve(result as Result | undefined)
          stack.push(open)
        }
        void travel(path, asQuery(values), place, isWanted).then(opened => opened || resolve(undefined))
      }),

    /** Opens an address that comes from the mall or this client, such as a menu entry or a stored route. */
    openAddress(text: string, how: 'push' | 'replace' | 'restart' = 'push') {
      const { path, query } = parseAddress(text, topPage()?.path)
      return travel(path, query, { push: placeOnTop, replace: replaceTop, restart: replaceAll }[how], isWanted)
    },

    /** Opens an address that anybody may have written, such as a link or a scanned code: it can't bring all values. */
    openUntrusted(text: string) {
      // Some apps encode the "?", too. After the path, words of a message may follow.
      const { path, query } = parseAddress(text.includes('?') ? text : decoded(text), topPage()?.path)
      return travel(/^[\w/-]*/.exec(path)![0], query, placeOnTop, isWanted, true)
    },
  }
}

/** Navigation for the shell and the session. Pages use that of `usePage`. */
export const { push, replace, restart, back, openAddress, openUntrusted } = navigationWhile(() => true)

/** Closes all pages below the one in front: they belong to another member. */
export function closeBelow() {
  const top = stack.pop()
  close(0, 'replace')
  if (top) stack.push(top)
}

/** The address of an open page, such as "/pages/goods/detail?proId=5", with the values that the browser may keep. */
export const addressOf = ({ path, query, window }: OpenPage) => formatAddress(path, publicQuery(query, window))
