import { type Component, defineAsyncComponent } from 'vue'
import type { BlockData, BlockKind, PageBlock } from '@/server/page-block'
import Banners from '@/shared/Banners.vue'
import GoodsBlock from '@/shared/GoodsBlock.vue'
import NavIcon from '@/shared/NavIcon.vue'
import Notice from '@/shared/Notice.vue'
import SearchLink from '@/shared/SearchLink.vue'
import { push } from '@/shell/stack'

/** The page that a block stands on. */
export interface Place {
  /** The mall's home page, which the custom pages follow with a few differences. */
  isHome: boolean
}

// oxlint-disable-next-line typescript/no-explicit-any -- a component's constructor takes anything
type PropsOf<C> = C extends new (...args: any) => { $props: infer P extends object } ? P : never

interface Drawing<Data> {
  component: Component
  /** How the settings of a block become properties of its component. */
  props: (data: Data, place: Place) => object
}

/** Blocks of the first screen are there with the home page itself. */
const now = <Data, C extends Component>(
  component: C,
  props: (data: Data, place: Place) => PropsOf<C>,
): Drawing<Data> => ({ component, props })

/** The others are fetched when a page first places them. */
const later = <Data, C extends Component>(
  load: () => Promise<{ default: C }>,
  props: (data: Data, place: Place) => PropsOf<C>,
): Drawing<Data> => ({ component: defineAsyncComponent(load), props })

/** What draws each kind of block; a kind that isn't here draws nothing. The tabs ("tag") belong to the page itself. */
const drawings: { [Kind in BlockKind]?: Drawing<BlockData[Kind]> } = {
  search: now(SearchLink, (search, { isHome }) => ({ search, type: isHome ? search.searchType : undefined })),
  banner: now(Banners, bannerData => ({ bannerData })),
  nav: now(NavIcon, ({ navs, color, background, rows, columns }) => ({
    list: navs,
    textColor: color,
    background,
    rowNums: rows,
    listNums: columns,
  })),
  notice: now(Notice, value => ({ value })),
  goods: now(GoodsBlock, (goods, { isHome }) => ({
    // White cards on the page's own ground.
    keyValue: 'cart',
    productData: goods.list,
    listStyle: goods.listStyle,
    displayStyle: goods.goodsStyle,
    showGoodsName: goods.showGoodsName,
    showGoodsPrice: goods.showGoodsPrice,
    showBuyBtn: isHome ? Number(Boolean(goods.showBuyBtn)) : goods.showBuyBtn,
    buyBtns: goods.buyBtn,
    buyBtnPic: goods.buyBtnPic,
    buyBtnStyle: goods.buyBtnStyle,
    buyBtnText: goods.buyBtnText,
    buttonColor: goods.buttonColor,
    showGoodsTag: goods.showGoodsTag,
    subscriptIcon: goods.goodsTagPicUrl,
    showHighestCommission: Number(goods.show_highest_commission ?? 0),
    indexshow: Number(isHome),
  })),
  topic: later(
    () => import('@/shared/Thematic.vue'),
    topicData => ({ topicData, onClick: () => push('pages/topic/list') }),
  ),
  rubik: later(
    () => import('@/shared/Rubik.vue'),
    rubikData => ({ rubikData }),
  ),
  'label-bar': later(
    () => import('./Ceiling.vue'),
    ({ label_list }) => ({ list: label_list }),
  ),
  empty: later(
    () => import('./Placeholder.vue'),
    ({ height, background }) => ({ placeholderHeight: height, placeholderBackground: background }),
  ),
  video: later(
    () => import('@/shared/VideoCover.vue'),
    value => ({ value }),
  ),
  'image-text': later(
    () => import('./ImageText.vue'),
    value => ({ value }),
  ),
  modal: later(
    () => import('./PopUp.vue'),
    modalData => ({ modalData }),
  ),
  coupon: later(
    () => import('./Coupon.vue'),
    ({ list }) => ({ list }),
  ),
  group: later(
    () => import('./GroupBuy.vue'),
    ({ list }) => ({ productData: list, listStyle: 2, buyBtnStyle: 3, subscriptBool: true }),
  ),
  'order-bro': later(
    () => import('@/shared/OrderTicker.vue'),
    value => ({ value }),
  ),
  map: later(
    () => import('./MapBlock.vue'),
    value => ({ value }),
  ),
  course: later(
    () => import('./Course.vue'),
    ({ list, listStyle, courseTagPicUrl }) => ({ list, listType: listStyle, markImg: courseTagPicUrl }),
  ),
}

let count = 0

/** The component of a block with its properties; nothing for a kind that this client doesn't know. */
export function draw({ id, data }: PageBlock, place: Place) {
  const drawing = drawings[id] as Drawing<unknown> | undefined
  // A page that comes again is drawn anew.
  return drawing && { key: ++count, component: drawing.component, props: drawing.props(data, place) }
}
