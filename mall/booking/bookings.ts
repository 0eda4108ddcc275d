import {
  bookingApi,
  type BookingField,
  type BookingOrder,
  BookingPlace,
  ServiceType,
} from '../../src/server/booking.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { favouriteOf } from '../account/favourites.ts'
import { answer, onEveryRequest, pageOf, refuse } from '../answer.ts'
import { DAY, HOUR, MINUTE, now, timeOf } from '../clock.ts'
import { offersFor, storeOffers } from '../coupons.ts'
import { recordOf } from '../goods.ts'
import { signOf, wholeAddress } from '../local-stores/store-orders.ts'
import { distanceTo, goodsOf, storeOf } from '../local-stores/stores.ts'
import { type Member, initialMembers } from '../members.ts'
import { yuan } from '../money.ts'
import { everyOrder, findOrder, type KeptOrder, addPastOrders, pickupCode, placeOrder, setStatus } from '../orders.ts'
import { orderDelay, pastOrder } from '../past-orders.ts'
import { picture } from '../pictures.ts'
import { type OrderTerms, preview } from '../pricing.ts'
import { qrCode } from '../qr.ts'
import { answeredFor, checkAnswers, findService, isAtHome, questions, services, today, waysOf } from './services.ts'

answer(bookingApi.services, ({ keyword = '', page, limit }) =>
  pageOf(
    services
      .filter(({ name, subtitle }) => `${name} ${subtitle}`.includes(String(keyword)))
      .map(service => ({
        goods_id: service.id,
        name: service.name,
        cover_pic: picture(service.pictures[0]!),
        price: yuan(service.price),
      })),
    page,
    limit,
  ),
)

answer(bookingApi.service, ({ goods_id }, visit) => {
  const service = findService(goods_id)
  const store = storeOf(service.id)
  return {
    list: {
      ...recordOf(service),
      unit: service.unit,
      service_list: ['改期请联系门店', '未使用随时退'],
      coupon_list: offersFor(visit, storeOffers),
      collect: favouriteOf(visit, service.id),
      store: {
        id: store.id,
        cover_url: signOf(store),
        name: store.name,
        goods_num: goodsOf(store).length,
        address: wholeAddress(store),
      },
    },
  }
})

answer(bookingApi.ways, ({ goods_id }) => waysOf(findService(goods_id)))

answer(bookingApi.stores, ({ goods_id, latitude: lat, longitude: lng }) => {
  const store = storeOf(findService(goods_id).id)
  const { id, name, address } = store
  const distance = `${distanceTo(store, { lat, lng })}km`
  return { list: [{ id, name, province: '浙江省', city: '杭州市', district: '西湖区', address, distance }] }
})

/** Visits to a store need neither postage nor an address. */
const termsOf = (goodsId: number | string, type: number | undefined): OrderTerms => {
  const seller = storeOf(findService(goodsId).id)
  return { seller, sending: () => 0, pickup: isAtHome(type) ? undefined : wholeAddress(seller) }
}

/** The booked service: an order has only one. */
const lineOf = <Line>(list: { goods_list: Line[] }[]) => list[0]?.goods_list[0] ?? refuse('请选择要预约的服务')

answer(bookingApi.preview, (ask, { member }) => {
  const orderPreview = preview(member, ask, termsOf(lineOf(ask.list).id, ask.type))
  return { ...orderPreview, list: orderPreview.list.map(part => ({ ...part, goods_list: [{ form: questions() }] })) }
})

const canBeRedeemed = ({ status }: KeptOrder) => status === OrderStatus.unsent || status === OrderStatus.sent

/**
 * Bookings can be redeemed on their day, but not in the first minute after the payment, when the client opens the list
 * of paid orders.
 */
onEveryRequest(everyOrder, (order: KeptOrder & Partial<BookingOrder>) => {
  const form = order.order_form?.goods_list?.[0]?.form
  if (!form) return
  const day = form.find(({ key }) => key === 'date')?.value ?? ''
  if (order.status === OrderStatus.unsent && day <= today() && now() - timeOf(order.pay_at) > MINUTE)
    setStatus(order, OrderStatus.sent)
  if (canBeRedeemed(order)) order.status_text = '待核销'
})

/** Turns an order into a booking. */
function asBooking(order: KeptOrder, form: BookingField[], type: number = ServiceType.atStore): KeptOrder {
  const line = order.detail![0]!
  line.sign = 'booking'
  return Object.assign(order, {
    is_offline: 1,
    send_type: isAtHome(type) ? BookingPlace.atHome : BookingPlace.atStore,
    send_type_text: waysOf(findService(line.goods_id)).find(way => way.type === Number(type))?.text ?? '到店',
    order_form: { goods_list: [{ form }] },
  } satisfies Partial<BookingOrder & KeptOrder>)
}

answer(bookingApi.submit, (ask, { member }) => {
  const { id, form = [] } = lineOf(ask.list)
  const terms = termsOf(id, ask.type)
  if (Number(ask.list[0]!.store_id) !== storeOf(id).id) refuse('该门店不提供此服务')
  checkAnswers(form)
  const [placed] = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 }, terms)
  const order = asBooking(placed!, form, ask.type)
  return { token: order.token, queue_id: order.id, order_id: order.id }
})

/** One booking for today and one from the past. */
function firstBookings(member: Member): KeptOrder[] {
  const addBooking = (serviceId: number, status: OrderStatus, daysAgo: number) => {
    const seller = storeOf(serviceId)
    const options = { seller, address: wholeAddress(seller), byHand: true, received: daysAgo * DAY - HOUR }
    const order = pastOrder(member, [findService(serviceId)], status, daysAgo * DAY + orderDelay(member), options)
    return asBooking(order, answeredFor(today()))
  }
  return [addBooking(281, OrderStatus.sent, 1), addBooking(481, OrderStatus.received, 4)]
}
addPastOrders(() => initialMembers.flatMap(firstBookings))

answer(bookingApi.order, ({ id }, { member }) => {
  const order = findOrder(member, id)
  const line = order.detail![0]!
  if (line.sign !== 'booking') refuse('预约不存在')
  const store = storeOf(line.goods_id)
  const { name, mobile } = store
  return {
    detail: { ...order, store: { id: store.id, name, mobile, address: wholeAddress(store), logo_img: signOf(store) } },
  }
})

answer(bookingApi.code, ({ id }, { member }) => {
  const order = findOrder(member, id)
  if (!canBeRedeemed(order)) refuse('暂无核销码')
  const pick_code = pickupCode(order)
  const store = storeOf(order.detail![0]!.goods_id)
  return {
    pick_code_ercode: qrCode(`/mch/appointment/destory/index?pickCode=${pick_code}`),
    pick_code,
    store: { name: store.name, mobile: store.mobile, address: wholeAddress(store) },
    person: { name: order.name, mobile: order.mobile },
  }
})
