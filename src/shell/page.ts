import { type Component, ref, shallowReactive } from 'vue'
import type { PagePath } from './page-path'

/** The title of pages without one: the mall's name once that is loaded. */
export const appName = ref('Orvane')

export interface WindowSettings {
  /** Shown in the title bar; a page may change it while it runs. */
  title?: string
  /** Colour of the title bar, "#fff" unless given. "theme": the mall's colour; "own": the page has its own header. */
  titleBar?: `#${string}` | 'theme' | 'own'
  /**
   * `true`: the mall's own colours for title bars, if it has some, replace `titleBar`, and its picture lies behind the top of the page.
   * "pictureOnly": the title bar keeps its colour.
   */
  branded?: true | 'pictureOnly'
  /** Replaces the theme colour on this page. */
  accent?: `#${string}`
  /**
   * When the mall wants a login, a dialog offers it; a visitor who declines goes back. "optional": who declines stays.
   * "evenIfDeclined": the login opens all the same. "replacesPage": it opens in place of this page.
   */
  login?: 'optional' | 'evenIfDeclined' | 'replacesPage'
  /** Where "back" leads when no page lies below; the mall's home unless given. */
  backFallback?: PagePath
  pullToRefresh?: true
  /** Lists load more only when their end is reached. Unless given, they do so two screens before it. */
  loadMoreAt?: 'end'
  /** Colour behind the page. */
  background?: `#${string}`
  /** The page doesn't scroll: it has scroll areas of its own. */
  noScroll?: true
  /**
   * Query values that links may bring as texts. Whole numbers are always allowed. Other texts, except `clientTexts`, never
   * stand in the address, so a reload loses them.
   */
  linkTexts?: string[]
  /** Query values that the client sets, such as titles and sums. No link can bring them; they survive a reload. */
  clientTexts?: string[]
  /** For a page that reports a success: links to it open this page instead, which shows whether there was one. */
  proof?: PagePath
  /** The query value that is enough to open the page again after a reload, even if others are lost. */
  enoughToReload?: string
}

export interface Page {
  window: WindowSettings
  load: () => Promise<{ default: Component }>
  /** Set once it is loaded: the page is drawn at once then. */
  component?: Component
  props?: Record<string, unknown>
}

// oxlint-disable-next-line typescript/no-explicit-any -- a component's constructor takes anything
export type PropsOf<C> = C extends new (...args: any) => { $props: infer P extends object } ? P : never
type PropsArgument<P> = keyof P extends never ? [] : {} extends P ? [props?: P] : [props: P]

/** A row of the page table: the window's settings, the component, and its properties. */
export function page<C extends Component>(
  window: WindowSettings,
  load: () => Promise<{ default: C }>,
  ...[props]: PropsArgument<PropsOf<C>>
): Page {
  return { window, load, props: props as Record<string, unknown> | undefined }
}

/** Parts of a page's frame that aren't in the first script: they are set when the page table is loaded. */
export const frameParts = shallowReactive<{ TitleBar?: Component; PullDown?: Component }>({})

export const fetchComponent = async (row: Page) => (row.component ??= (await row.load()).default)
