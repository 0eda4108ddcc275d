import { expect, it } from 'vitest'
import { joined } from '../../mall/chains/chains'
import { DAY, MINUTE, now, timeText } from '../../mall/clock'
import { order } from '../../src/server/order'
import { relay } from '../../src/server/relay'
import { open } from '../phone'

const orders = () => [...joined.keys()].filter(({ buyer }) => buyer === 1).length

it('fills the bag with at least what is sold at once, and looks for an order whose answer was lost', async () => {
  const phone = await open('plugins3/Solitaire/details/details?relayId=1')
  await phone.rests()
  await phone.tap('加入阳光青提 一串')
  await phone.rests()
  expect(phone.asked(relay.add)).toMatchObject([{ num: 2 }])

  await phone.tap('去结算')
  await phone.rests()
  expect(phone.text()).toContain('共3件')
  const before = orders()
  phone.deaf = true
  await phone.tap('立即支付')
  await phone.rests()
  phone.deaf = false
  await phone.tap('去查看')
  await phone.rests()
  expect(orders()).toBe(before + 1)
  expect(phone.text()).toContain('共3件 需付款')
  expect(phone.asked(relay.submit)).toHaveLength(1)
})

it('pays a whole purchase by its own number, never one of its orders alone', async () => {
  const [bought] = [...joined.keys()].filter(({ buyer, status }) => buyer === 1 && status === 0)
  const { id, purchase } = bought!
  const phone = await open(`plugins3/Solitaire/payment/payment?queueId=${purchase}&orderId=${id}`)
  await phone.sees('余额支付')
  expect(phone.asked(order.toPay)).toMatchObject([{ queue_id: String(purchase), id: '' }])
})

it('tells how long an order can be paid, and asks nobody when that is over', async () => {
  const [unpaid] = [...joined.keys()].filter(({ buyer, status }) => buyer === 1 && status === 0)
  unpaid!.created_at = timeText(now() - DAY + 5 * MINUTE)
  let phone = await open('plugins3/Solitaire/order/order?status=0')
  await phone.sees(/剩 00时0[45]分\d\d秒 自动取消/)
  // The mall's clock is a moment behind.
  unpaid!.created_at = timeText(now() - DAY)
  phone = await open('plugins3/Solitaire/order/order?status=0')
  await phone.sees('已取消/已关闭')
  await phone.rests()
  expect(phone.asked(relay.orders)).toHaveLength(1)
  phone = await open(`plugins3/Solitaire/order/orderDetails?orderId=${unpaid!.id}`)
  await phone.sees('已取消/已关闭')
  await phone.misses('去付款')
})
