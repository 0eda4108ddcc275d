import { inject, onMounted, onScopeDispose, type InjectionKey } from 'vue'
import { type CardWriter, type Departure, type OpenPage, steps, topPage } from './stack'

export const currentPage: InjectionKey<OpenPage> = Symbol('page')

/** What hands a page's card on. The session brings it: it knows who shares. */
export const sharing: InjectionKey<(written: CardWriter) => unknown> = Symbol('sharing')

/**
 * What a page, or a control on it, knows of its own page and can do with it. Everything registered here ends with who
 * registered it, and nothing here moves pages or runs late once another page is in front.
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
    /** Title and colours of the bar while the page runs. */
    window: open.window,
    isOnTop,
    ...steps(isOnTop),

    /** Now, and each time the page comes back to the front. */
    onShow(run: () => void) {
      onMounted(() => isOnTop() && run())
      listen(open.hooks.show, run)
    },
    onHide: (run: () => void) => listen(open.hooks.hide, run),
    /** The page goes for good: by going back, or because another took its place. */
    onUnload: (run: (way: Departure) => void) => listen(open.hooks.unload, run),
    /** The phone's own back, before it closes the page; true when the page sees to that itself. */
    onBack: (run: () => boolean) => listen(open.hooks.back, run),
    /** The mall has taken what this page sent. */
    onSent: (run: () => void) => listen(open.hooks.sent, run),
    /** Pull-down; the indicator turns until `run` has ended. */
    onRefresh: (run: () => unknown) => listen(open.hooks.refresh, run),
    onBottom: (run: () => void) => listen(open.hooks.bottom, run),
    onScroll: (run: (top: number) => void) => listen(open.hooks.scroll, run),
    onShare: (card: CardWriter) => listen(open.hooks.share, card),

    /**
     * Waits, then runs; when another page is in front by then, as soon as this one is shown again. Without `run` it is
     * a mere pause.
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

    /** Runs again and again while the page is in front, one at a time, and as soon as it is shown. Returns what stops it. */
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
