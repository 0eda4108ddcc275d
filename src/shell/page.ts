import { type Component, ref } from 'vue'
import type { PagePath } from './page-path'

/** The title of pages without one: the mall's name, once it is known. */
export const appName = ref('Orvane')

export interface WindowSettings {
  /** Shown in the title bar; a page may change it while it runs. */
  title?: string
  /** Colour of the title bar ("#fff" unless given), the mall's theme colour, or none: the page draws its own header. */
  bar?: `#${string}` | 'theme' | 'own'
  /** The mall's own colours for title bars count before `bar`, and its picture lies behind the head; or the picture alone. */
  branded?: true | 'head'
  /** The mall's colour on this page, where an area has one of its own. */
  accent?: `#${string}`
  /**
   * How it goes with a visitor whom the mall wants to log in here. Unless given, who declines goes back. "optional": they
   * stay; "forced": the login comes all the same; "instead": who agrees finds it in this page's place.
   */
  login?: 'optional' | 'forced' | 'instead'
  /** Where the page leads when it stands alone, unless that is the mall's home. */
  home?: PagePath
  /** Pulling the page down asks it to refresh. */
  refresh?: true
  /** Pixels before the end at which the page asks for more; two screens unless given. */
  bottom?: number
  /** Colour behind the page. */
  background?: `#${string}`
  /** The page as a whole stands still and has scroll areas of its own. */
  still?: true
  /** Query texts that an address may bring, whoever wrote it. Whole numbers always may; everything else stays in memory. */
  texts?: string[]
  /** What only the client and its mall say, numbers too: words, sums, the page that follows. It outlives a reload. */
  own?: string[]
  /** The page says that something was done. A link opens this one in its place, which shows whether it was. */
  proof?: PagePath
  /** With this value in its address the page opens again after a reload, whatever else had to stay in memory. */
  findsBy?: string
}

export interface Page {
  window: WindowSettings
  load: () => Promise<{ default: Component }>
  /** What draws it, once it is here: a page that need not be waited for stands with the tap. */
  component?: Component
  props?: Record<string, unknown>
}

// oxlint-disable-next-line typescript/no-explicit-any -- a component's constructor takes anything
export type PropsOf<C> = C extends new (...args: any) => { $props: infer P extends object } ? P : never
type Rest<P> = keyof P extends never ? [] : {} extends P ? [props?: P] : [props: P]

/** One row of the page table: how its window looks, what draws it, and what tells it from other pages of its kind. */
export function page<C extends Component>(
  window: WindowSettings,
  load: () => Promise<{ default: C }>,
  ...[props]: Rest<PropsOf<C>>
): Page {
  return { window, load, props: props as Record<string, unknown> | undefined }
}

export const fetchComponent = async (of: Page) => (of.component ??= (await of.load()).default)
