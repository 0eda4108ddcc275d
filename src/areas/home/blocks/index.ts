import { type Component, shallowReactive } from 'vue'
import type { BlockData, BlockKind, PageBlock } from '@/server/page-block'
import Banners from '@/shared/blocks/Banners.vue'
import NavIcon from '@/shared/blocks/NavIcon.vue'
import Notice from '@/shared/blocks/Notice.vue'
import SearchLink from '@/shared/search/SearchLink.vue'
import type { PropsOf } from '@/shell/page'
import GoodsBlock from './GoodsBlock.vue'

/** The page that a block is on. */
export interface Place {
  /** The mall's home page, where some blocks differ a little. */
  isHome: boolean
}

export interface BlockView<Data> {
  component: Component
  /** Turns the block's settings into properties of the component. */
  props: (data: Data, place: Place) => object
}

export type BlockViews = { [Kind in BlockKind]?: BlockView<BlockData[Kind]> }

const view = <Data, C extends Component>(
  component: C,
  props: (data: Data, place: Place) => PropsOf<C>,
): BlockView<Data> => ({ component, props })

/**
 * The component for each kind of block. Those of the first screen are part of the home page's script; the others are
 * loaded when a page first needs them. Unknown kinds are left out. The tabs ("tag") belong to the page itself.
 */
const views: BlockViews = shallowReactive({
  search: view(SearchLink, (search, { isHome }) => ({ search, type: isHome ? search.searchType : undefined })),
  banner: view(Banners, bannerData => ({ bannerData })),
  nav: view(NavIcon, ({ navs, color, background, rows, columns }) => ({
    list: navs,
    textColor: color,
    background,
    rowNums: Number(rows),
    listNums: Number(columns),
  })),
  notice: view(Notice, value => ({ value })),
  goods: view(GoodsBlock, (block, { isHome }) => ({
    // On the home page every value but 0 shows the button, and a missing one hides it.
    block: isHome ? { ...block, showBuyBtn: Number(Boolean(block.showBuyBtn)) } : block,
    points: isHome,
  })),
})

/** Loads the components for these blocks. Those that fail to load are left out. */
export async function loadViews(blocks: PageBlock[]) {
  const missing = blocks.map(({ id }) => id).filter(id => !(id in views))
  if (missing.length) await import('./further').then(further => further.load(missing, views)).catch(console.error)
}

/** The block's component and properties, if it is loaded. */
export function viewOf({ id, data }: PageBlock, place: Place) {
  const view = views[id] as BlockView<unknown> | undefined
  return view && { component: view.component, props: view.props(data, place) }
}
