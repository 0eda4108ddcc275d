import { cloudInventoryApi } from '@/server/cloud-inventory'
import { askMall } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import type { Query } from '@/shell/address'
import { confirm } from '@/shell/feedback'

/** The page of deliveries from an agent's stock to the agent. */
export const pickUps = {
  statuses: ['待发货', '已发货', '已完成'],
  question: '是否对该商品进行收货？',
  trackingPage: 'plugins/extensions/cloudInventory/extractGoods/viewLogistics',
  ask: async (page: number) =>
    asRows(await askMall(cloudInventoryApi.pickUps, { page, limit: 10 }), row => ({
      ...row,
      picture: row.goods_cover_pic,
      goods: row.goods_name,
      note: `数量：${row.num ?? 0}`,
      receiver: [row.name, row.mobile].filter(Boolean).join(' '),
      time: row.created_at,
    })),
  async receive(id: number) {
    await askMall(cloudInventoryApi.confirmPickUp, { id }, { loading: true })
    await confirm({ text: '收货成功', cancel: false })
  },
} as const

/** The page of a delivery's tracking. */
export const parcel = {
  newestFirst: true,
  async load({ id = '' }: Query) {
    const order = await askMall(cloudInventoryApi.pickUpOrder, { id })
    const goods = { pic_url: order.goods_cover_pic, name: order.goods_name, note: `数量：${order.num ?? 0}` }
    return { goods: [goods], parcels: [{ express_no: order.express_no, express_code: order.express_code }] }
  },
}
