import { expect, it } from 'vitest'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { cancelOrder, orders, placeOrder, setStatus, ship } from '../../mall/orders'
import { settle } from '../../mall/shopping/cashier'
import { OrderStatus } from '../../src/server/order'
import { open } from '../phone'

it('pays the price back once three friends have received the goods, and takes it back after refunds', async () => {
  const sharer = findMember('13800000001')!
  const friend = findMember('13800000006')!
  const before = holding(sharer, 'balance')
  // Opening the shared link counts as an invitation.
  let phone = await open('pages/goods/detail?proId=17&addons=rebate&pid=1', { as: friend.mobile })
  await phone.sees('立即购买')
  await phone.rests()

  const goods_list = [{ id: 17, goods_attr_id: findGoods(17).skus[0]!.id, num: 1, cart_id: 0 }]
  const ask = { user_address_id: 0, use_score: 0, deduct_currencies: [] }
  const [order] = placeOrder(
    friend,
    { ...ask, list: [{ mch_id: 0, goods_list, use_coupon_list: [] }] },
    { pickup: '学院路 8 号' },
  )
  settle([order!])
  ship(order!)
  phone = await open('plugins4/rebate/activity')
  await phone.sees('4 邀请人数 3 推广下单数量')
  expect(holding(sharer, 'balance')).toBe(before)

  setStatus(order!, OrderStatus.received)
  phone = await open('plugins4/rebate/activity')
  await phone.sees('已结束')
  await phone.tap(/^3\s*推广下单数量$/)
  await phone.sees(order!.order_no)
  expect(holding(sharer, 'balance')).toBe(before + 559)

  // A second piece earns nothing more, even when the first is refunded.
  const [again] = placeOrder(
    sharer,
    { ...ask, list: [{ mch_id: 0, goods_list, use_coupon_list: [] }] },
    { pickup: '学院路 8 号', relief: false },
  )
  settle([again!])
  const first = orders(sharer).find(({ detail, status }) => detail![0]!.goods_id === 17 && status === OrderStatus.done)
  cancelOrder(first!)
  phone = await open('plugins4/rebate/activity')
  await phone.sees('已结束')
  expect(holding(sharer, 'balance')).toBe(before + 2 * 559)

  // A friend's refund takes the reward back.
  cancelOrder(order!)
  phone = await open('plugins4/rebate/activity')
  await phone.sees('2 推广下单数量')
  expect(holding(sharer, 'balance')).toBe(before + 559)
})
