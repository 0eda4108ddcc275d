import { type Component, shallowReactive } from 'vue'
import type { BlockData, BlockKind, PageBlock } from '@/server/page-block'
import Banners from '@/shared/blocks/Banners.vue'
import NavIcon from '@/shared/blocks/NavIcon.vue'
import Notice from '@/shared/blocks/Notice.vue'
import SearchLink from '@/shared/search/SearchLink.vue'
import type { PropsOf } from '@/shell/page'
import GoodsBlock from './GoodsBlock.vue'

/** The page that a block stands on. */
export interface Place {
  /** The mall's home page, which the custom pages follow with a few differences. */
  isHome: boolean
}

export interface Drawing<Data> {
  component: Component
  /** How the settings of a block become properties of its component. */
  props: (data: Data, place: Place) => object
}

export type Drawings = { [Kind in BlockKind]?: Drawing<BlockData[Kind]> }

const drawing = <Data, C extends Component>(
  component: C,
  props: (data: Data, place: Place) => PropsOf<C>,
): Drawing<Data> => ({ component, props })

/**
 * What draws each kind of block. Those of the first screen are there with the home page itself, the others are
 * fetched when a page first places them; a kind that is nowhere draws nothing. The tabs ("tag") are the page's own.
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

/** Fetches what draws these blocks. One that doesn't come is left out. */
export async function fetchDrawings(blocks: PageBlock[]) {
  const missing = blocks.map(({ id }) => id).filter(id => !(id in drawings))
  if (missing.length) await import('./further').then(further => further.load(missing, drawings)).catch(console.error)
}

/** The component of a block with its properties, if it is there. */
export function draw({ id, data }: PageBlock, place: Place) {
  const drawing = drawings[id] as Drawing<unknown> | undefined
  return drawing && { component: drawing.component, props: drawing.props(data, place) }
}
