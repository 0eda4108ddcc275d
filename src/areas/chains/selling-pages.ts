import { chainApi } from '@/server/chain'
import { OrderStatus } from '@/server/order'
import { askMall } from '@/session/request'
import { MOST_PICTURES } from '@/shared/forms/most-pictures'
import { must } from '@/shared/requests/use-action'
import { toast } from '@/shell/feedback'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { askOrder } from './selling/chain-order'

const orders = () => import('./selling/ChainOrdersPage.vue')

export const sellingPages = {
  'plugins3/Solitaire/order/order': page({ title: '我的订单', pullToRefresh: true }, orders),
  'plugins3/Solitaire/seller_order/seller_order': page({ title: '自卖订单管理', pullToRefresh: true }, orders, {
    isSeller: true,
  }),
  'plugins3/Solitaire/order/orderDetails': page(
    { title: '订单详情', enoughToReload: 'orderId' },
    () => import('./selling/ChainOrderPage.vue'),
  ),
  'plugins3/Solitaire/delivery/index': page(
    { title: '快递信息', linkTexts: ['pickCode'], enoughToReload: 'orderId' },
    () => import('./selling/ChainShippingPage.vue'),
  ),
  'plugins3/Solitaire/comment/comment': page({ title: '发布评论' }, () => import('@/families/ReviewForm.vue'), {
    most: MOST_PICTURES,
    lines: async query => {
      const detail = await askOrder(query)
      if (detail.status !== OrderStatus.received) return undefined
      const lines = detail.order_goods_list ?? []
      const line = lines.find(({ id }) => id === Number(query.orderGoodsId)) ?? lines[0]
      must(line, '没有找到商品')
      return [
        {
          order_detail_id: line.id,
          pic_url: line.goods_info?.pic_url ?? '',
          grade_level: 0,
          content: '',
          pic_list: [],
        },
      ]
    },
    send: async ([line], { orderId }) => {
      const { pic_url: _, ...review } = line!
      const commentData = JSON.stringify(review)
      await askMall(chainApi.review, { order_id: Number(orderId), commentData }, { loading: true })
      toast('评论成功')
    },
  }),
  // Always empty: the mall has no entry for a single comment.
  'plugins3/Solitaire/commentInfo/commentInfo': page(
    { title: '评论详情' },
    () => import('./selling/NoCommentPage.vue'),
  ),
} satisfies PageTable
