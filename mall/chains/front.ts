import { chainApi } from '../../src/server/chain.ts'
import { answer } from '../answer.ts'
import { picture } from '../pictures.ts'

const icon = (name: string, file: string, url: string) => ({
  name,
  icon: picture(`menu-${file}.webp`),
  url: `/plugins3/Solitaire/${url}`,
  openType: 'navigate',
})

/** The icons lead to all pages of the area. */
answer(chainApi.front, () => ({
  banner: {
    height: 160,
    banners: [{ picUrl: picture('store-banner-1.webp'), url: '/plugins3/Solitaire/details/details?relayId=1' }],
  },
  icon: {
    navs: [
      icon('发布接龙', 'chain', 'add_solitaire/add_solitaire'),
      icon('我发布的', 'promote', 'released/index'),
      icon('我参与的', 'group', 'joinIn/index'),
      icon('我的订单', 'packet', 'order/order'),
      icon('自卖订单', 'merchant', 'seller_order/seller_order'),
      icon('我的收益', 'wallet', 'income_my/index'),
      icon('我的自提点', 'address', 'point_my/index'),
      icon('团供货', 'cloud', 'add_group_call/add_group_call?activityId=1&groupCallRoleId=1'),
      icon('一件代发', 'gift', 'add_group_call/add_group_call?activityId=2&groupCallRoleId=1'),
      icon('数据中心', 'trophy', 'dataCenter/index'),
    ],
  },
  ad: { opened: 0 },
}))
answer(chainApi.advertisements, () => ({ times: 1, list: [] }))
