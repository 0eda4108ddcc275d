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

export interface Drawing<Data> {
  component: Component
  /** Turns the block's settings into properties of the component. */
  props: (data: Data, place: Place) => object
}

export type Drawings = { [Kind in BlockKind]?: Drawing<BlockData[Kind]> }

const drawing = <Data, C extends Component>(
  component: C,
  props: (data: Data, place: Place) => PropsOf<C>,
): Drawing<Data> => ({ component, props })

/**
 * The component for each kind of block. Those of the first screen are part of the home page's script; the others are
 * loaded when a page first needs them. Unknown kinds are left out. The tabs ("tag") belong to the page itself.
 */
const drawings: Drawings = shallowReactive({
  search: drawing(SearchLink, (search, { isHome }) => ({ search, type: isHome ? search.searchType : undefined })),
  banner: drawing(Banners, bannerData => ({ bannerData })),
  nav: drawing(NavIcon, ({ navs, color, background, rows, columns }) => ({
    list: navs,
    textColor: color,
    background,
    rowNums: Number(rows),
    listNums: Number(columns),
  })),
  notice: drawing(Notice, value => ({ value })),
  goods: drawing(GoodsBlock, (block, { isHome }) => ({
    // On the home page any value shows the button.
    block: isHome ? { ...block, showBuyBtn: Number(Boolean(block.showBuyBtn)) } : block,
    points: isHome,
  })),
})

/** Loads the components for these blocks. Those that fail to load are left out. */
export async function fetchDrawings(blocks: PageBlock[]) {
  const missing = blocks.map(({ id }) => id).filter(id => !(id in drawings))
  if (missing.length) await import('./further').then(further => further.load(missing, drawings)).catch(console.error)
}

/** The block's component and properties, if it is loaded. */
export function draw({ id, data }: PageBlock, place: Place) {
  const drawing = drawings[id] as Drawing<unknown> | undefined
  return drawing && { component: drawing.component, props: drawing.props(data, place) }
}
