import { watch } from 'vue'
import { toast } from './feedback'
import { closeAll, closeTopmost, questions } from './overlays'
import {
  addressOf,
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
 *
 * No entry is added before the next tap after a start, a press of the browser's back, or another site: the browser's next
 * back would skip it, and in Chromium all others of the client, too. Until then, further pages share the entry that the
 * browser is at.
 */
interface Entry {
  /** The place of this entry; 1 is the first page's. */
  depth: number
  id: number
  /** The addresses of the stack up to here, for a reload; null for a page that can't open again. */
  pages: (string | null)[]
}

/** The depth of the entry that the browser is at. */
let depth = 0
/** Browsers keep fifty entries: further pages share this one. */
const MOST = 40
/** The greatest depth that pages may use before the next tap. After it there is no limit. */
let limit = 0
/** The length of the browser's history when a page last opened. */
let ownLength = 0
/** Set while `align` waits for the browser to arrive at an entry. */
let onArrival: (() => void) | undefined
let isAligning = false
let stopFollowing = () => {}

/** No tap has come since the start, the browser's back, or another site. */
export const awaitsTap = () => limit < Infinity

/** The depth of the entry for the page in front. */
const wantedDepth = () => Math.min(stack.length, limit, MOST)

/** Whether a page's address has its whole query, or at least the value by which it finds its record. */
function reopens({ query, window }: OpenPage) {
  const shown = publicQuery(query, window)
  return Object.keys(query).every(key => key in shown) || shown[window.enoughToReload ?? '']
}

/** Writes the last of these pages into the history. */
function write(how: 'pushState' | 'replaceState', open = stack) {
  const top = open.at(-1)!
  const pages = open.map(page => (reopens(page) ? addressOf(page) : null))
  history[how]({ depth, id: top.id, pages } satisfies Entry, '', `#${addressOf(top)}`)
}

/**
 * Writes the query of the page in front into the history again: the page may have changed it, such as its tab. Phones may
 * reload the client while it is out of sight.
 */
function onHidden() {
  if (!document.hidden) return
  if (!isAligning && depth === wantedDepth()) write('replaceState')
  // The user may be going to another site, and come back.
  if (!awaitsTap()) limit = depth
}

async function align() {
  if (isAligning) return
  isAligning = true
  await Promise.resolve()
  // Each link that was followed in an iframe has added an entry, which the browser passes without an event. Chromium
  // loses one more step, as the iframe is removed meanwhile.
  let frameEntries = document.querySelector('iframe') ? history.length - ownLength : 0
  if (frameEntries > 0) frameEntries++
  while (stack.length && (depth !== wantedDepth() || history.state?.id !== topPage()!.id)) {
    const before = depth
    const steps = wantedDepth() - depth
    if (!steps) write('replaceState')
    else if (steps > 0 && !awaitsTap()) {
      depth++
      write('pushState', stack.slice(0, depth))
      ownLength = history.length
    } else {
      await new Promise<void>(done => {
        onArrival = done
        history.go(steps)
        // In case the browser reports no arrival.
        setTimeout(done, frameEntries > 0 ? 300 : 1000)
      })
      onArrival = undefined
      // There is no such entry: this one becomes that of the page in front.
      if (depth === before && frameEntries-- < 1) depth = wantedDepth()
    }
  }
  isAligning = false
}

function onTap() {
  limit = Infinity
  void align()
}

/** Opens the link in the address bar. False when the network is lost. */
async function openLink() {
  const opened = await openUntrusted(location.hash.slice(1))
  // Some apps add texts of their own after a "#": no page is missing then.
  if (opened === undefined && location.hash.startsWith('#/')) toast('页面不存在')
  return opened
}

function onHistory({ state }: PopStateEvent) {
  // An entry of another program that ran at this address before, such as the mall's former client.
  if (state && state.depth === undefined) return location.reload()
  const before = depth
  // A link's entry has no state: it is a new one.
  depth = state?.depth ?? before + 1
  if (onArrival) return onArrival()
  if (depth < before) {
    // The browser's back closes a dialog or sheet first, then the page, unless `onBack` keeps that open.
    if (closeTopmost() || refusesBack(topPage())) void align()
    else if (!depth && stack.length === 1) history.back()
    else {
      // A page for each press. Firefox passes entries on which nobody has tapped: what was open at this one stays open.
      const kept = Math.max(stack.length - before + depth, depth && state.pages.length)
      close(Math.max(1, Math.min(kept, stack.length - 1)), 'back')
    }
  } else if (depth > before) {
    // Forward, or a link. Dialogs and sheets close. A page that can't open again stays closed.
    closeAll()
    const address = state?.pages.at(-1)
    if (address === null || (state && state.id === topPage()?.id)) void align()
    else void (address ? openAddress(address) : openLink()).then(align)
  }
  // Not earlier: `closeTopmost` has clicked. Below the first page, the next back would leave the client.
  limit = Math.max(1, depth)
}

/** Before a start: a reload will open home, not the former pages. */
export function forgetSavedPages() {
  if (history.state) history.replaceState({ ...history.state, pages: [HOME] }, '')
}

/** Opens the page in the address bar, or home; after a reload, also the pages below. */
export async function startStack() {
  addEventListener('popstate', onHistory)
  stopFollowing = watch(stack, align, { flush: 'sync' })
  const { depth: saved = 0, pages = [] }: Partial<Entry> = history.state ?? {}
  limit = depth = saved
  await openAll(pages.filter(text => text !== null))
  // Links to home may end with "#/".
  if (!stack.length && location.hash.length > 2 && (await openLink()) === false)
    // index.html offers to try again. Home would replace the link in the address bar.
    throw new Error('the first page is lost')
  if (!stack.length) await openUntrusted(HOME + location.search)
  // Not earlier: these need a page.
  addEventListener('click', onTap, true)
  document.addEventListener('visibilitychange', onHidden)
}

export function stopStack() {
  removeEventListener('popstate', onHistory)
  removeEventListener('click', onTap, true)
  document.removeEventListener('visibilitychange', onHidden)
  stopFollowing()
  stack.splice(0)
  // Dialogs that are still open.
  questions.splice(0)
  onArrival = undefined
}
