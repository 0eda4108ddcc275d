import '../../mall/http'
import { joined } from '../../mall/chains/chains'
import { activities } from '../../mall/lucky-draw/activities'
import { joinings } from '../../mall/lucky-draw/draws'
import { members } from '../../mall/members'
import { showCode } from '../../mall/merchant/e-coupons'
import { fetchAllRows } from '../../src/page-table'
import { formatAddress } from '../../src/shell/address'
import type { PagePath } from '../../src/shell/page-path'
import { pageTable } from '../../src/shell/stack'
import { orderId } from '../orders'

await fetchAllRows()

/** The names of all ids that pages read from their query. Each kind of record has one with id 1. */
const sources = import.meta.glob<string>('../../src/**/*.{vue,ts}', { eager: true, query: '?raw', import: 'default' })
const ids = new Set(
  Object.values(sources).flatMap(text => [...text.matchAll(/\bquery\.(\w*?[iI]d)\b/g)].map(match => match[1]!)),
)
ids.delete('pid')

/** An unused code for each visit. */
const freshCode = { code: () => showCode(members[0]!, 3) }

const drawn = activities[0]!.goods.id

/** The id of an order in a chain: one that the member has placed, or sold in their own, in this state. */
function chainOrder(member: number, wanted: number, side?: 'sold') {
  const found = [...joined].find(
    ([{ buyer, status }, { chain }]) => status === wanted && (side ? chain.owner : buyer) === member,
  )
  return String(found![0].id)
}

/** Queries of pages for which id 1 is the wrong kind of record, or which need more than an id. */
const others: Partial<Record<PagePath, Record<string, number | (() => string)>>> = {
  'loot/publishComments/publishComments': { id: 2 },
  'mch/appointment/goods/detail': { proId: 881, appointment: 123 },
  'mch/appointment/order/detail': { orderId: orderId('13800000001', 7) },
  'mch/appointment/order/new-detail': { orderId: orderId('13800000001', 7) },
  'mch/appointment/submit': { goods_id: 881 },
  'mch/grass/grassEidt/index': { content_id: 4 },
  'mch/group-buy/detail': { goods_id: 2 },
  'mch/group-buy/good': { proId: 2 },
  'mch/group-buy/pay': { orderId: orderId('13800000001', 2) },
  'mch/merchant/business/orderDetail': { id: orderId('13800000001', 3) },
  'mch/e_coupon/approval': freshCode,
  'mch/o2o/write-off/blank': freshCode,
  'mch/o2o/good-shop/category-store': { c_id: 1 },
  'mch/o2o/order/detail': { orderId: orderId('13800000001', 9) },
  'plugins/business-card/client/detail': { user_id: 2 },
  'plugins/business-card/client/edit': { id: 2 },
  'plugins/luckyGroup/group/detail': { id: drawn },
  'plugins/luckyGroup/order/pay': { orderId: () => '', queue_id: orderId('13800000001', 2) },
  'plugins/luckyGroup/product/detail': { proId: drawn },
  'plugins2/bargain/goodsDetail': { proId: 12 },
  'plugins2/loveDonation/fundraisingCenter/setRaise': { id: () => '' },
  'plugins2/pk/detailed': { performance_type: 2 },
  'plugins/businessSchool/payment_success/payment_success': { orderNo: () => 'KC202600000001' },
  'plugins4/tbk/pay-result': { order_sn: () => joinings().find(({ buyer }) => buyer === 1)!.order.order_no },
  'plugins4/tbk/publicity': { goods_id: drawn },
  'plugins3/Solitaire/comment/comment': { orderId: orderId('13800000001', 4) },
  'plugins3/Solitaire/delivery/index': { orderId: () => chainOrder(1, 2, 'sold') },
  'plugins3/Solitaire/order/orderDetails': { orderId: () => chainOrder(1, 2) },
  'plugins3/Solitaire/payment/payment': { orderId: () => chainOrder(1, 0), queueId: 0 },
  'pages/diy/diy': { id: 7 },
  'pages/order/pay': { orderId: orderId('13800000001', 2) },
}

/** An address at which the page has something to show to member 1. */
export function addressOf(path: PagePath) {
  const own = Object.entries(others[path] ?? {}).map(([key, of]) => [key, typeof of === 'number' ? of : of()])
  return formatAddress(path, { ...Object.fromEntries([...ids].map(id => [id, 1])), ...Object.fromEntries(own) })
}

/** Sorted, so that all test files share them out in the same order: areas are loaded in any order. */
export const paths = Object.keys(pageTable).toSorted() as PagePath[]

/** Whether the page needs the merchant's login, too. */
export const isDesk = (path: string) => path.startsWith('mch/merchant/business/')
