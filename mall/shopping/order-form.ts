import { type MallOrderAsk, type OrderAsk, orderApi } from '../../src/server/order.ts'
import { answer, type Visit } from '../answer.ts'
import { soldIn } from '../live/rooms.ts'
import { ofStore, termsOf } from '../local-stores/store-orders.ts'
import { ownStoreOf } from '../local-stores/stores.ts'
import { placeOrder } from '../orders.ts'
import { preview } from '../pricing.ts'
import { chosenCourses } from '../school/boxes.ts'
import { checkCart, emptyCart } from './cart.ts'

/** The local store whose product is bought, on the store's own terms. The mall's cart has no such products. */
const storeOfOrder = ({ list }: Pick<OrderAsk, 'list'>) => ownStoreOf(list[0]?.goods_list[0]?.id ?? 0)

answer(orderApi.preview, (ask, { member }) => {
  checkCart(member, ask)
  const store = storeOfOrder(ask)
  return preview(member, ask, store && termsOf(store, false))
})

function submit(ask: MallOrderAsk, { member }: Visit) {
  checkCart(member, ask)
  const courses = chosenCourses(ask, member)
  const store = storeOfOrder(ask)
  const terms = { ...(store && termsOf(store, false)), sellsApart: Boolean(courses) }
  const placed = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 }, terms)
  if (courses) placed[0]!.courses = courses
  if (store) ofStore(placed[0]!, store, false)
  for (const order of placed) {
    if (ask.sign === 'short_video') order.video = Number(ask.related_id)
    else order.live = soldIn(member, order)
    if (ask.fundraising_id) order.help = Number(ask.fundraising_id)
  }
  const { token, id, purchase } = placed[0]!
  emptyCart(member, ask)
  return { token, queue_id: purchase, order_id: id }
}
answer(orderApi.submit, submit)
answer(orderApi.submitDonation, submit)
