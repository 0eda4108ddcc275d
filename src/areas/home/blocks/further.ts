import type { Component } from 'vue'
import type { BlockData, BlockKind } from '@/server/page-block'
import type { PropsOf } from '@/shell/page'
import '@/shell/pieces.css'
import type { BlockView, BlockViews } from '.'

type LoadView<Data> = () => Promise<BlockView<Data>>

/** A component that is loaded when a page needs it, with the properties for a block's settings. */
const later =
  <Data, C extends Component>(load: () => Promise<{ default: C }>, props: (data: Data) => PropsOf<C>): LoadView<Data> =>
  async () => ({ component: (await load()).default, props })

/** Components for blocks that are rarely on the first screen. */
const further: { [Kind in BlockKind]?: LoadView<BlockData[Kind]> } = {
  topic: later(
    () => import('@/shared/blocks/Thematic.vue'),
    topicData => ({ topicData }),
  ),
  rubik: later(
    () => import('@/shared/blocks/Rubik.vue'),
    rubikData => ({ rubikData }),
  ),
  'label-bar': later(
    () => import('./LabelBar.vue'),
    ({ label_list }) => ({ list: label_list }),
  ),
  empty: later(
    () => import('./Placeholder.vue'),
    ({ height, background }) => ({ placeholderHeight: height, placeholderBackground: background }),
  ),
  video: later(
    () => import('@/shared/blocks/VideoCover.vue'),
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
    block => ({ block }),
  ),
  group: later(
    () => import('./GroupBuy.vue'),
    ({ list }) => ({ list }),
  ),
  'order-bro': later(
    () => import('@/shared/blocks/OrderTicker.vue'),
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
  moreGoods: later(
    () => import('./MoreGoods.vue'),
    block => ({ block }),
  ),
  seckillSlider: later(
    () => import('./SeckillSlider.vue'),
    block => ({ block }),
  ),
  diyHeader: later(
    () => import('./DiyHeader.vue'),
    ({ backgroundCol }) => ({ background: backgroundCol }),
  ),
}

/** Loads the components for these kinds of blocks into `views`. */
export const load = (kinds: BlockKind[], views: BlockViews) =>
  Promise.allSettled(
    [...new Set(kinds)].map(async kind => {
      const view = await further[kind]?.()
      if (view) Object.assign(views, { [kind]: view })
    }),
  )

/** Replaces the blocks under a tab with courses. */
export const courseTab = () => import('../CourseTab.vue')
/** Needed only after the first screen. */
export const copyright = () => import('./Copyright.vue')
export const homeFloatingButtons = () => import('../HomeFloatingButtons.vue')
