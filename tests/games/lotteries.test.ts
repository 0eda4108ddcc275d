import { expect, it, vi } from 'vitest'
import { respond } from '../../mall/http'
import { holding } from '../../mall/ledger'
import { findMember, logIn } from '../../mall/members'
import { everyOrder, orders } from '../../mall/orders'
import { gridLotteryApi } from '../../src/server/grid-lottery'
import { OrderStatus } from '../../src/server/order'
import { scratchCardApi } from '../../src/server/scratch-card'
import { open } from '../phone'

/** The next draws win this prize, counted from 0. */
const luck = (prize: number, of: number) => vi.spyOn(Math, 'random').mockReturnValue((prize + 0.5) / of)

/** Moves to a day without orders, which would add chances. */
function days(later: number) {
  everyOrder()
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later * 86_400_000)
}

it('draws goods in the grid lottery and orders them for free', async () => {
  const member = findMember('13800000001')!
  days(2)
  luck(3, 8)
  const phone = await open('plugins2/gongge/index')
  await phone.sees('您还有 3 次抽奖机会')
  await phone.tap(/^立即/)
  await phone.tap(/^立即/)
  await phone.sees('恭喜您中奖啦 恭喜您获得 龟背竹盆栽')
  expect(phone.top.querySelector('.lit')?.textContent).toBe('龟背竹盆栽')
  expect(phone.asked(gridLotteryApi.draw)).toHaveLength(1)
  await phone.sees('您还有 2 次抽奖机会')
  await phone.tap('再来一次')

  await phone.tap('我的中奖记录')
  await phone.tap('立即兑换')
  await phone.sees('运费 ¥0.00')
  await phone.type('备注', '放门口')
  await phone.tap('提交订单')
  await phone.sees('确认支付')
  await phone.reload()
  await phone.tap('确认支付')
  await phone.sees('我的订单')
  expect(orders(member)[0]).toMatchObject({ status: OrderStatus.unsent, total_pay_price: '0.00', remark: '放门口' })
  // A free order adds no chance.
  await open('plugins2/gongge/index').then(next => next.sees('您还有 2 次抽奖机会'))
  const records = await open('plugins2/gongge/winRecord')
  await records.tap('已兑换')
  await records.sees('我的订单')
})

it('leads to the records after a lost answer, and draws nothing without chances', async () => {
  const as = '13800000004'
  days(3)
  luck(4, 8)
  const phone = await open('plugins2/gongge/index', { as })
  await phone.sees('您还有 3 次抽奖机会')
  phone.deaf = true
  await phone.tap(/^立即/)
  await phone.sees('可能已经成功')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('谢谢参与')
  await phone.rests()
  await phone.back()
  await phone.sees('您还有 2 次抽奖机会')

  const token = logIn(findMember(as)!)
  const draw = () => respond('GET', `/mall/${gridLotteryApi.draw.path}`, { 'x-access-token': token }, Buffer.from(''))
  for (const prize of [1, 0]) {
    luck(prize, 8)
    await draw()
  }
  const empty = await open('plugins2/gongge/index', { as })
  await empty.sees('您还有 0 次抽奖机会')
  await empty.tap(/^立即/)
  await empty.sees('抽奖次数不足')
  expect(empty.asked(gridLotteryApi.draw)).toHaveLength(0)
  const records = await open('plugins2/gongge/winRecord', { as })
  await records.sees(/您已刮中红包奖励 \+1.88 .* 您已刮中优惠券奖励 消费满199减30 .* 谢谢参与/)
})

it('draws each scratch card once, and shows no result after a refusal', async () => {
  const member = findMember('13800000005')!
  const as = member.mobile
  days(4)
  luck(3, 6)
  const phone = await open('mch/scratch/index', { as })
  const before = holding(member, 'score')
  const card = await phone.find('刮开涂层')
  await phone.user.click(card)
  await phone.user.click(card)
  // A tap on the heading renews the coating, not the card.
  await phone.tap('中奖名单')
  ;((await phone.find('刮开涂层')) as HTMLElement).focus()
  await phone.user.keyboard('{Enter}')
  await phone.sees('恭喜您获得 50积分')
  expect(phone.asked(scratchCardApi.draw)).toHaveLength(1)
  expect(holding(member, 'score')).toBe(before + 50)
  await phone.tap('再来一次')
  await phone.find('刮开涂层')
  await phone.rests()
  await phone.sees('您还有 2次 刮奖机会')

  // The last chances are used on another phone.
  const headers = { 'x-access-token': logIn(member) }
  for (let left = 2; left; left--)
    await respond('POST', `/mall/${scratchCardApi.draw.path}`, headers, Buffer.from('{}'))
  await phone.tap('刮开涂层')
  await phone.sees('抽奖次数不足')
  await phone.sees('您还有 0次 刮奖机会')
  await phone.misses('恭喜您获得')
  const asked = phone.asked(scratchCardApi.draw).length
  await phone.tap('刮开涂层')
  await phone.rests()
  expect(phone.asked(scratchCardApi.draw)).toHaveLength(asked)
})

it('orders goods from a scratch card for free', async () => {
  const member = findMember('13800000001')!
  days(6)
  luck(4, 6)
  await respond('POST', `/mall/${scratchCardApi.draw.path}`, { 'x-access-token': logIn(member) }, Buffer.from('{}'))
  const phone = await open('mch/scratch/winRecord', { as: member.mobile })
  await phone.tap('立即兑换')
  await phone.tap('提交订单')
  await phone.sees('确认支付')
  expect(orders(member)[0]).toMatchObject({ status: OrderStatus.unpaid, total_pay_price: '0.00' })
})

it('keeps the coating of the next card while the finger of the last one still moves', async () => {
  days(5)
  vi.spyOn(HTMLCanvasElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 600, 280))
  const phone = await open('mch/scratch/index')
  const card = await phone.find('刮开涂层')
  const rub = () => {
    for (let at = 0; at < 600 * 280; at += 32 * 600 + 32)
      for (let clientX = 0; clientX < 600; clientX += 32)
        card.dispatchEvent(new PointerEvent('pointermove', { buttons: 1, clientX, clientY: at / 600 }))
  }
  rub()
  await phone.rests()
  expect(card.querySelector('canvas')).not.toBeNull()
  card.dispatchEvent(new PointerEvent('pointerdown', { buttons: 1 }))
  rub()
  await phone.sees('再来一次')
})
