/*
 * Sells the products of local stores, for delivery or pick-up, on top of the mall's ordinary
 * orders. A request goes through checkCart, its first product decides on the store, and termsOf
 * gives the pricing code the seller, the delivery price and the pick-up address. ofStore then
 * marks the placed order with the store's data. The type o2o in that mark is what the order list
 * and the order page go by later. An order for pick-up ends with redeemOrder, which finds it by
 * its code.
 */
import { OrderStatus } from '../../src/server/order.ts'
import { storeApi, type StoreOrderAsk, StoreSendType } from '../../src/server/store.ts'
import { answer, onEveryRequest, pageOf, refuse } from '../answer.ts'
import { DAY, MINUTE } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { type Member, initialMembers } from '../members.ts'
import {
  shopOrders,
  everyOrder,
  findOrder,
  hasOpenRefund,
  type KeptOrder,
  orders,
  addPastOrders,
  pickupCode,
  placeOrder,
  setStatus,
} from '../orders.ts'
import { orderDelay, similarGoods, pastOrder } from '../past-orders.ts'
import { picture } from '../pictures.ts'
import { type OrderTerms, preview } from '../pricing.ts'
import { qrCode } from '../qr.ts'
import { checkCart, emptyCart } from '../shopping/cart.ts'
import { findStore, type Store, storeOf, goodsOf } from './stores.ts'

const deliveryModes = [
  { name: '商家配送', value: 'express' },
  { name: '到店自提', value: 'offline' },
]

export const wholeAddress = ({ address }: Store) => `浙江省 杭州市 西湖区 ${address}`
export const signOf = ({ sign }: Store) => picture(sign)

/** Turns an order into one at a local store. */
export function ofStore(order: KeptOrder, store: Store, isPickup: boolean): KeptOrder {
  // The given order itself is changed and returned, not a copy.
  return Object.assign(order, {
    send_type: isPickup ? StoreSendType.pickup : StoreSendType.delivery,
    is_offline: isPickup ? 1 : 0,
    send_type_text: isPickup ? '到店自提' : '商家配送',
    store_data: { id: store.id, mch_id: 0, name: store.name, logo_img: signOf(store), type: 'o2o' },
  })
}

/** Status texts for orders that are picked up. */
const pickupTexts: Partial<Record<OrderStatus, string>> = {
  [OrderStatus.unsent]: '备货中',
  [OrderStatus.sent]: '待自提',
}
// Both conditions count: a delivered store order keeps its text, and so does a pick-up order of
// another type. Statuses without an entry in pickupTexts keep theirs too.
onEveryRequest(everyOrder, order => {
  if (order.is_offline === 1 && order.store_data?.type === 'o2o')
    order.status_text = pickupTexts[order.status] ?? order.status_text
})

/** The store of an order. If the products come from several stores, the first one gets it. */
const storeOfOrder = (ask: Pick<StoreOrderAsk, 'list'>) =>
  storeOf((ask.list[0]?.goods_list[0] ?? refuse('请选择商品')).id)

/**
 * Only the first delivery entry of the first part decides. A request without one counts as
 * delivery.
 */
const isPickup = ({ list }: { list: { delivery: { send_type: string }[] }[] }) =>
  list[0]?.delivery[0]?.send_type === 'offline'

/** In yuan. */
const FREE_DELIVERY_FROM = 39
const DELIVERY_PRICE = 4
/**
 * The limit itself is already free: 38.9 costs 4, 39 costs 0.
 */
const deliveryPrice = (amount: number) => (amount >= FREE_DELIVERY_FROM ? 0 : DELIVERY_PRICE)

/** The terms of a store, which must be open. */
export function termsOf(store: Store, isPickedUp: boolean): OrderTerms {
  // Preview and submit both come through here, so a closed store refuses before an order is
  // placed.
  if (!store.isOpen) refuse(`${store.name}休息中，营业时间 ${store.open_time}-${store.close_time}`)
  return {
    seller: store,
    sending: isPickedUp ? () => 0 : deliveryPrice,
    reaches: ({ city }) => city === '杭州市',
    pickup: isPickedUp ? wholeAddress(store) : undefined,
  }
}

answer(storeApi.preview, (ask, { member }) => {
  checkCart(member, ask)
  const store = storeOfOrder(ask)
  const { id, name, address, latitude, longitude } = store
  const mallPreview = preview(member, ask, termsOf(store, isPickup(ask)))
  return {
    ...mallPreview,
    list: mallPreview.list.map(part => ({
      ...part,
      delivery: { send_type: 'express', send_type_list: deliveryModes },
    })),
    store: {
      id,
      name,
      logo_img: signOf(store),
      province: '浙江省',
      city: '杭州市',
      district: '西湖区',
      address,
      latitude,
      longitude,
    },
  }
})

answer(storeApi.submit, (ask, { member }) => {
  checkCart(member, ask)
  const store = storeOfOrder(ask)
  const askWithAddress = { ...ask, user_address_id: ask.user_address_id ?? 0 }
  const isPickedUp = isPickup(ask)
  const order = ofStore(placeOrder(member, askWithAddress, termsOf(store, isPickedUp))[0]!, store, isPickedUp)
  // Comes after placeOrder, so that a refused order leaves the cart as it was.
  emptyCart(member, ask)
  return { token: order.token, queue_id: order.id, order_id: order.id }
})

/** Past orders of the demo members. */
function firstOrders(member: Member): KeptOrder[] {
  const buy = (goodsIds: number[], isPickedUp: boolean, ago: number, status: 'unsent' | 'sent' | 'received') => {
    // The first product decides on the store, so the ids of one call must belong together: for
    // [201, 205] it is store 2, from 201 / 100 rounded down.
    const seller = storeOf(goodsIds[0]!)
    const options = { seller, address: isPickedUp ? wholeAddress(seller) : undefined, byHand: isPickedUp }
    const times = { sent: 15 * MINUTE, received: 45 * MINUTE }
    const goods = similarGoods(member, goodsIds.map(findGoods), goodsOf(seller))
    return ofStore(
      pastOrder(member, goods, OrderStatus[status], ago + orderDelay(member), { ...options, ...times }),
      seller,
      isPickedUp,
    )
  }
  return [
    buy([201, 205], true, 18 * MINUTE, 'unsent'),
    buy([1001, 1005], false, 40 * MINUTE, 'sent'),
    buy([404], true, 3 * DAY, 'received'),
  ]
}
addPastOrders(() => initialMembers.flatMap(firstOrders))

answer(storeApi.orders, ({ status, page, limit }, { member }) => {
  // An empty status lists all store orders. created_at is compared as text, with the sides swapped
  // to put the newest first. Sorting comes before paging, so that the pages follow on from each
  // other.
  const ownOrders = orders(member)
    .filter(({ store_data }) => store_data?.type === 'o2o')
    .filter(order => status === '' || order.status === Number(status))
    .toSorted((former, latter) => latter.created_at.localeCompare(former.created_at))
  return pageOf(
    ownOrders.map(order => ({ ...order, store: order.store_data! })),
    page,
    limit,
  )
})

answer(storeApi.order, ({ id }, { member }) => {
  const order = findOrder(member, id)
  if (order.store_data?.type !== 'o2o') refuse('订单不存在')
  const store = findStore(order.store_data!.id)
  const { name, mobile } = store
  // The path in the QR code carries the same code that redeemOrder compares.
  const code = pickupCode(order)
  return {
    detail: { ...order, offline_qrcode: qrCode(`/mch/o2o/write-off/blank?code=${code}`, code) },
    store: { id: store.id, name, logo_img: signOf(store), mobile, offline_address: wholeAddress(store) },
  }
})

const awaitsPickup: readonly OrderStatus[] = [OrderStatus.unsent, OrderStatus.sent]

/** Marks an order as picked up by its code. A code works once, and only for clerks of its store. */
export function redeemOrder(clerk: Member, code: string): KeptOrder {
  // Only orders that still await pick-up are searched, so once an order is received, its code no
  // longer finds it.
  const order =
    shopOrders().find(
      candidate =>
        candidate.is_offline === 1 && awaitsPickup.includes(candidate.status) && pickupCode(candidate) === code,
    ) ?? refuse('核销码无效或已使用')
  const seller = order.seller()
  // A seller with a list of clerks admits the members whose ids are in it. For a seller without
  // one, only the seller's own account can redeem.
  if ('clerks' in seller ? !seller.clerks.includes(clerk.id) : seller !== clerk) refuse('您不是该门店的核销员')
  // Checked before setStatus, so that an order with an open refund keeps its status and its code
  // isn't used up.
  if (hasOpenRefund(order)) refuse('订单售后中，暂不能核销')
  setStatus(order, OrderStatus.received)
  return order
}
