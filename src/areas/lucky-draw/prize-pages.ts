import { otherWay } from '@/server/endpoint'
import { PrizeOrderStatus, raffleApi } from '@/server/raffle'
import { askMall } from '@/session/request'
import { readEach } from '@/shared/requests/as-rows'
import { must } from '@/shared/requests/use-action'
import type { Query } from '@/shell/address'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

const reviews = () => import('@/families/CommentList.vue')
const ask = ({ activity_id }: Query, page: number) =>
  askMall(otherWay(raffleApi.reviews), { activity_id: Number(activity_id) || 0, page, limit: 20 })

/** Prize orders of raffles: claim, delivery and review. */
export const prizePages = {
  'loot/exchange/exchange': page({ title: '兑换奖品', loadMoreAt: 'end' }, () => import('./prizes/ClaimPage.vue')),
  'loot/orderList/orderList': page(
    { title: '奖品订单', loadMoreAt: 'end' },
    () => import('./prizes/PrizeOrdersPage.vue'),
  ),
  'loot/orderDetail/orderDetail': page(
    { title: '订单详情', titleBar: '#DB0505', loadMoreAt: 'end' },
    () => import('./prizes/RafflePrizeOrderPage.vue'),
  ),
  'loot/logistics/index': page(
    { title: '物流', titleBar: '#DB0505', loadMoreAt: 'end' },
    () => import('@/families/ParcelPage.vue'),
    {
      newestFirst: true,
      load: async ({ id }) => {
        const { detail } = await askMall(raffleApi.order, { id: Number(id) || 0 })
        must(detail, '没有找到订单')
        const { express_no, express_code, express, mobile } = detail
        return {
          goods: readEach(detail.order_goods_list, ({ goods_info: { name, pic_url, attr_list } }) => ({
            name,
            pic_url,
            note: attr_list?.[0]?.attr_name ?? '',
          })),
          parcels: [{ express_no, express_code, express, mobile }],
        }
      },
    },
  ),
  'loot/publishComments/publishComments': page(
    { title: '发布评价', titleBar: '#DB0505', loadMoreAt: 'end' },
    () => import('@/families/ReviewForm.vue'),
    {
      lines: async query => {
        const { id, status, goods } = (await askMall(raffleApi.order, { id: Number(query.id) || 0 })).detail
        if (status !== PrizeOrderStatus.received) return undefined
        return [{ order_detail_id: id, pic_url: goods?.pic ?? '', grade_level: 5, content: '', pic_list: [] }]
      },
      send: ([line]) => {
        const { order_detail_id: id, grade_level, content, pic_list } = line!
        const review = { grade_level, content, pic_list: JSON.stringify(pic_list), order_id: id, id }
        return askMall(raffleApi.review, review, { loading: true, showsMessage: true })
      },
    },
  ),
  'loot/viewComments/viewComments': page(
    { title: '查看评价', loadMoreAt: 'end' },
    () => import('./prizes/OwnReviewPage.vue'),
  ),
  'loot/checkComments/checkComments': page(
    { title: '查看评价', titleBar: '#DB0505', loadMoreAt: 'end' },
    () => import('./prizes/SampleReviewPage.vue'),
  ),
  'loot/commentList/commentList': page({ title: '评价', loadMoreAt: 'end' }, reviews, { ask, replies: true }),
  'loot/comment/list': page(
    { title: '全部评价', titleBar: '#DB0505', pullToRefresh: true, loadMoreAt: 'end' },
    reviews,
    {
      ask,
    },
  ),
  'loot/shaidan/shaidan': page(
    { title: '晒单', noScroll: true, linkTexts: ['url'] },
    () => import('@/families/WebView.vue'),
  ),
} satisfies PageTable
