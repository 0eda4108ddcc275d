import { type MallOrderAsk, order } from '../../src/server/order.ts'
import { answer, type Visit } from '../answer.ts'
import { emptyCart } from './cart.ts'
import { placeOrder, preview } from '../orders.ts'

answer(order.submit, (ask, { member }) => preview(member, ask))

function submit(ask: MallOrderAsk, { member }: Visit) {
  const [first] = placeOrder(member, { ...ask, user_address_id: ask.user_address_id ?? 0 })
  const { token, id, purchase } = first!
  emptyCart(
    member,
    ask.list.flatMap(part => part.goods_list.map(line => line.cart_id)),
  )
  return { token, queue_id: purchase, order_id: id }
}
answer(order.doSubmitOrder, submit)
answer(order.submitFundraising, submit)
