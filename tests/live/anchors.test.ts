import { expect, it, onTestFinished } from 'vitest'
import { dispatch } from '../../mall/answer'
import '../../mall/http'
import { movements } from '../../mall/ledger'
import { findLive } from '../../mall/live/lives'
import { findMember, logIn } from '../../mall/members'
import { refundOrder } from '../../mall/order-book'
import { setStatus } from '../../mall/orders'
import type { PageOf } from '../../src/server/endpoint'
import { anchorApi, type FansReport, liveApi, type LiveRecord } from '../../src/server/live'
import { OrderStatus } from '../../src/server/order'
import { orderOf } from '../orders'
import { loses, open } from '../phone'

it('counts a sale for its live, pays the commission on receipt, and takes it back on a refund', async () => {
  const host = findMember('13800000003')!
  const headers = { 'x-access-token': logIn(host) }
  /** Sales of the live, commission pending and paid, and the anchor's income. */
  async function figures() {
    const asked = [dispatch(anchorApi.history, {}, headers), dispatch(anchorApi.commission, {}, headers)]
    const [{ live: past }, [sums]] = (await Promise.all(asked)).map(({ data }) => data) as [
      { live: PageOf<LiveRecord> },
      Record<'frozen' | 'wallet', string>[],
    ]
    const { pay_money } = past.list.find(({ id }) => id === 3)!
    const income = movements(host).reduce((sum, { kind, amount }) => sum + (kind === 'live' ? amount : 0), 0)
    return [pay_money, sums!.frozen, sums!.wallet, income].map(Number)
  }
  const [sold, frozen, settled, income] = (await figures()) as [number, number, number, number]
  const order = Object.assign(orderOf('13800000007', 3), { live: 3 })
  const paid = Number(order.total_pay_price)
  const share = Math.round(paid * 10) / 100
  const close = (...sums: number[]) => sums.map(sum => expect.closeTo(sum) as number)

  expect(await figures()).toEqual(close(sold + paid, frozen + share, settled, income))
  setStatus(order, OrderStatus.received)
  expect(await figures()).toEqual(close(sold + paid, frozen, settled + share, income + share))
  refundOrder(order)
  expect(await figures()).toEqual(close(sold, frozen, settled, income))
})

it('leads to the announced lives when the answer to an announcement is lost', async () => {
  const phone = await open('live/pages/creatNotice/index?id=5')
  await phone.find('创建完成')
  await phone.rests()
  loses(phone, anchorApi.saveNotice)
  await phone.tap('创建完成')
  await phone.sees('没有收到结果，可能已经成功')
  await phone.tap('去查看')
  await phone.sees('跨年穿搭直播预告')
  expect(phone.address()).toContain('live/pages/trailer/index')
  expect(phone.asked(anchorApi.saveNotice)).toHaveLength(1)
})

it("asks for another category when an announcement's was deleted", async () => {
  const live = findLive(5)
  const { category } = live
  live.category = 99
  onTestFinished(() => void (live.category = category))
  const phone = await open('live/pages/creatNotice/index?id=5')
  await phone.rests()
  await phone.tap('创建完成')
  await phone.sees('请选择直播频道')
  expect(phone.asked(anchorApi.saveNotice)).toHaveLength(0)
})

it("counts an anchor's followers, and those won and lost today", async () => {
  const [host, fan] = ['13800000001', '13800000003'].map(mobile => ({
    'x-access-token': logIn(findMember(mobile)!),
  }))
  const figures = async () => {
    const { fans_num, add_num, cancel_num } = (await dispatch(anchorApi.fans, {}, host!)).data as FansReport
    return [fans_num, add_num, cancel_num]
  }
  const turn = () => dispatch(liveApi.follow, { record_id: 1 }, fan!)
  const [fans] = (await figures()) as [number]
  await turn()
  expect(await figures()).toEqual([fans + 1, 1, 0])
  await turn()
  expect(await figures()).toEqual([fans, 0, 1])
})
