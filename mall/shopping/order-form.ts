import { type MallOrderAsk, orderApi } from '../../src/server/order.ts'
import { answer, type Visit } from '../answer.ts'
import { checkCart, emptyCart } from './cart.ts'
import { soldIn } from '../live/rooms.ts'
import { preview } from '../pricing.ts'
import { placeOrder } from '../orders.ts'
import { chosenCourses } from '../school/boxes.ts'

answer(orderApi.preview, (ask, { member }) => {
  checkCart(member, ask)
  return preview(member, ask)
})

function submit(ask: MallOrderAsk, { member }: Visit) {
  checkCart(member, ask)
  const courses = chosenCourses(ask, member)
  const terms = { sellsApart: Boolean(courses) }
  const placed = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 }, terms)
  if (courses) placed[0]!.courses = courses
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
