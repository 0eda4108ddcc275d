import { inject, onMounted, onScopeDispose, type InjectionKey } from 'vue'
import { type CardWriter, type Departure, type OpenPage, navigationWhile, topPage } from './stack'

export const currentPage: InjectionKey<OpenPage> = Symbol('page')

/** Shares a page's card: its title, picture and link. Provided by the session, which knows the member who shares. */
export const sharing: InjectionKey<(writeCard: CardWriter) => unknown> = Symbol('sharing')

/**
 * Access to the page that a component stands on. What is registered here ends with the component. Navigation and timers
 * do nothing while another page is in front.
 */
export function usePage() {
  const open = inject(currentPage)!
  const isOnTop = () => topPage() === open

  const listen = <Hook>(hooks: Set<Hook>, hook: Hook) => {
    hooks.add(hook)
    onScopeDispose(() => hooks.delete(hook))
  }
  const endings = new Set<() => void>()
  onScopeDispose(() => endings.forEach(end => end()))

  return {
    path: open.path,
    query: open.query,
    /** The page's settings, such as its title: it may change them. */
    pageWindow: open.window,
    isOnTop,
    ...navigationWhile(isOnTop),

    /** Now, and each time the page comes back to the front. */
    onShow(run: () => void) {
      onMounted(() => isOnTop() && run())
      listen(open.hooks.show, run)
    },
    onHide: (run: () => void) => listen(open.hooks.hide, run),
    /** The page closes: by going back, or because another one replaces it. */
    onUnload: (run: (way: Departure) => void) => listen(open.hooks.unload, run),
    /** Before the user goes back; `true` keeps the page open. */
    onBack: (run: () => boolean) => listen(open.hooks.back, run),
    /** After a change that the mall has accepted from this page. */
    onSent: (run: () => void) => listen(open.hooks.sent, run),
    /** The page is pulled down; the indicator turns until `run` has ended. */
    onRefresh: (run: () => unknown) => listen(open.hooks.refresh, run),
    onBottom: (run: () => void) => listen(open.hooks.bottom, run),
    onScroll: (run: (top: number) => void) => listen(open.hooks.scroll, run),
    onShare: (card: CardWriter) => listen(open.hooks.share, card),

    /**
     * Runs after a pause, or if another page is in front by then, as soon as this one is shown again. Without `run` it
     * is only a pause.
     */
    after: (ms: number, run?: () => void) =>
      new Promise<void>(done => {
        const end = () => {
          clearTimeout(timer)
          open.hooks.show.delete(go)
          endings.delete(end)
          done()
        }
        const go = () => {
          if (run && !isOnTop()) return void open.hooks.show.add(go)
          end()
          run?.()
        }
        const timer = setTimeout(go, ms)
        endings.add(end)
      }),

    /**
     * Runs at this interval while the page is in front, and each time it is shown. Returns a function that stops it.
     */
    every(ms: number, run: () => unknown) {
      let busy = false
      const next = async () => {
        if (busy || !isOnTop()) return
        busy = true
        try {
          await run()
        } finally {
          busy = false
        }
      }
      const timer = setInterval(next, ms)
      open.hooks.show.add(next)
      const end = () => {
        clearInterval(timer)
        open.hooks.show.delete(next)
        endings.delete(end)
      }
      endings.add(end)
      return end
    },
  }
}
