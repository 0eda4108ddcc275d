import { type Component, createApp, h, ref } from 'vue'
import { cover } from './cover'
import { toast } from './feedback'
import { onBroken } from './on-broken'
import type { PropsOf } from './page'
import { showLoadError, type OpenPage, topPage } from './stack'
import { currentPage } from './use-page'

type AnswerOf<C> = PropsOf<C> extends { onAnswer?: (answer: infer Answer) => unknown } ? Answer : undefined

type Load<C> = () => Promise<{ default: C }>

/** The page that waits for its sheet. */
let waiting: OpenPage | undefined

async function fetchSheet<C>(load: Load<C>): Promise<C | undefined> {
  const page = topPage()
  // A double tap.
  if (page && waiting === page) return undefined
  waiting = page
  let uncover = () => {}
  const timer = setTimeout(() => topPage() === page && (uncover = cover()), 300)
  try {
    const { default: Sheet } = await load()
    // The user has left the page: the sheet would open over another one.
    return topPage() === page ? Sheet : undefined
  } catch (error) {
    showLoadError(error)
    return undefined
  } finally {
    if (waiting === page) waiting = undefined
    clearTimeout(timer)
    uncover()
  }
}

/**
 * Opens a sheet over the page in front; `usePage` in the sheet is that page. Resolves with the sheet's `answer` event,
 * or undefined when the user closes it or leaves the page before it is loaded. The sheet's root has to be
 * a popup: it receives `show` and the listeners as attributes.
 */
export async function openSheet<C extends Component>(
  load: Load<C>,
  props: Omit<PropsOf<C>, 'onAnswer' | 'show'>,
): Promise<AnswerOf<C> | undefined> {
  const Sheet = await fetchSheet(load)
  if (!Sheet) return undefined
  return new Promise(resolve => {
    const show = ref(false)
    const end = (answer?: AnswerOf<C>) => {
      show.value = false
      resolve(answer)
    }
    const host = document.createElement('div')
    const page = topPage()
    // Some pages have a colour of their own in place of the theme colour.
    const { accent } = page?.window ?? {}
    if (accent) {
      host.className = 'accented'
      host.style.setProperty('--accent', accent)
    }
    const remove = () => {
      app.unmount()
      host.remove()
    }
    /** A sheet that can't be drawn can't be closed by the user. */
    const fail = () => {
      toast('出错啦~')
      end()
      setTimeout(remove)
    }
    const app = createApp({
      setup() {
        onBroken(() => Sheet, fail)
        return () =>
          h(Sheet, {
            ...props,
            show: show.value,
            'onUpdate:show': (shown: boolean) => shown || end(),
            onAnswer: end,
            onClosed: remove,
          })
      },
    })
    app.config.errorHandler = error => console.error(error)
    app.provide(currentPage, page!)
    // Beside the pages, in the client's root element.
    document.querySelector('.phone > *')!.append(host)
    app.mount(host)
    show.value = true
  })
}
