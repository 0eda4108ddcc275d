import { watch } from 'vue'
import { formatAddress } from './address'
import { toast } from './feedback'
import { closeAll, closeTopmost, questions } from './overlays'
import {
  close,
  HOME,
  refusesBack,
  openAddress,
  openAll,
  openUntrusted,
  type OpenPage,
  publicQuery,
  stack,
  topPage,
} from './stack'

/*
 * The browser's history follows the stack, with one entry for each page. `history.go` takes effect late: so the stack
 * changes at once, and `align` brings the history into line afterwards, step by step. Below the first page there is one
 * more entry, so that the browser's back can close a sheet there.
 */
interface Entry {
  /** How many pages are open at this entry. */
  depth: number
  id: number
  /** The addresses of the stack up to here, for a reload; null for a page that can't open again. */
  pages: (string | null)[]
}

/** The depth of the entry that the browser is at. */
let depth = 0
/** The depth of the oldest entry that is left: browsers keep about fifty. */
let lowest = 0
/** The length of the browser's history when a page last opened. */
let ownLength = 0
/** Set while `align` waits for the browser to arrive at an entry. */
let onArrival: (() => void) | undefined
let isAligning = false
let stopFollowing = () => {}

/**
 * The address that the browser may show. `reopens`: it is enough to open the page again, as it has the whole query or
 * at least the value by which the page finds its record (`enoughToReload`).
 */
function shownAddress({ path, query, window }: OpenPage) {
  const shown = publicQuery(query, window)
  const reopens =
    Object.keys(query).every(key => key in shown) || Boolean(window.enoughToReload && shown[window.enoughToReload])
  return { text: formatAddress(path, shown), reopens }
}

function entry(): Entry {
  const pages = stack.slice(0, depth).map(open => {
    const { text, reopens } = shownAddress(open)
    return reopens ? text : null
  })
  return { depth, id: stack[depth - 1]!.id, pages }
}

/**
 * Writes the query of the page in front into the history again: the page may have changed it, such as its tab. Phones may
 * reload the client while it is out of sight.
 */
function noteQuery() {
  if (document.hidden && !isAligning && depth && depth === stack.length)
    history.replaceState(entry(), '', `#${shownAddress(topPage()!).text}`)
}

async function align() {
  if (isAligning) return
  isAligning = true
  await Promise.resolve()
  // Each link that was followed in an iframe has added an entry, which the browser passes without an event. Chromium
  // loses one more step, as the iframe is removed meanwhile.
  let frameEntries = document.querySelector('iframe') ? history.length - ownLength : 0
  if (frameEntries > 0) frameEntries++
  while (stack.length && (depth !== stack.length || (history.state as Entry | null)?.id !== topPage()!.id)) {
    if (depth > stack.length) {
      const before = depth
      // `history.go(0)` would reload the page.
      if (depth > lowest)
        await new Promise<void>(done => {
          onArrival = done
          history.go(Math.max(stack.length, lowest) - depth)
          // In case the browser reports no arrival.
          setTimeout(done, frameEntries > 0 ? 300 : 1000)
        })
      onArrival = undefined
      // There is no older entry: this one becomes that of the page in front.
      if (depth === before && frameEntries-- < 1) depth = lowest = Math.min(depth, stack.length)
    } else if (depth < stack.length) {
      depth++
      history.pushState(entry(), '', `#${shownAddress(stack[depth - 1]!).text}`)
      ownLength = history.length
    } else history.replaceState(entry(), '', `#${shownAddress(topPage()!).text}`)
    lowest = Math.max(lowest, depth + 1 - history.length)
  }
  isAligning = false
}

/** Undefined for an entry of another program that ran at this address before, such as the mall's former client. */
const depthOf = (state: unknown) => (state as Entry | null)?.depth

/** Opens the link in the address bar. False when the network is lost. */
async function openLink() {
  const opened = await openUntrusted(location.hash.slice(1))
  // Some apps add texts of their own after a "#": no page is missing then.
  if (opened === undefined && location.hash.startsWith('#/')) toast('页面不存在')
  return opened
}

function onHistory({ state }: PopStateEvent) {
  if (state && depthOf(state) === undefined) return location.reload()
  const before = depth
  // A link's entry has no state: it is a new one.
  depth = (state as Entry | null)?.depth ?? before + 1
  if (onArrival) return onArrival()
  if (depth < before) {
    // The browser's back closes a dialog or sheet first, then the page, unless `onBack` keeps that open.
    if (closeTopmost() || refusesBack(topPage())) void align()
    else if (depth === 0) history.back()
    else close(Math.max(1, stack.length - (before - depth)), 'back')
  } else if (depth > before) {
    // Forward, or a link. A page that can't open again stays closed. Dialogs and sheets close.
    closeAll()
    const address = (state as Entry | null)?.pages.at(-1)
    if (address === null) void align()
    else void (address ? openAddress(address) : openLink()).then(align)
  }
}

/** Before a start: a reload will open home, not the former pages. */
export function forgetSavedPages() {
  if (depthOf(history.state)) history.replaceState({ ...history.state, pages: [HOME] }, '')
}

/** Opens the page in the address bar, or home; after a reload, also the pages below. */
export async function startStack() {
  addEventListener('popstate', onHistory)
  document.addEventListener('visibilitychange', noteQuery)
  stopFollowing = watch(stack, align, { flush: 'sync' })
  const saved = depthOf(history.state) === undefined ? null : (history.state as Entry)
  depth = saved?.depth ?? 0
  if (!saved) history.replaceState({ depth }, '')
  await openAll(saved?.pages?.filter(text => text !== null) ?? [])
  // Links to home may end with "#/".
  if (!stack.length && location.hash.length > 2 && (await openLink()) === false)
    // index.html offers to try again. Home would replace the link in the address bar.
    throw new Error('the first page is lost')
  if (!stack.length) await openUntrusted(HOME + location.search)
}

export function stopStack() {
  removeEventListener('popstate', onHistory)
  document.removeEventListener('visibilitychange', noteQuery)
  stopFollowing()
  stack.splice(0)
  // Dialogs that are still open.
  questions.splice(0)
  depth = lowest = 0
  onArrival = undefined
}
