import { expect, it, vi } from 'vitest'
import { findMember } from '../../mall/members'
import { orders } from '../../mall/orders'
import { settle } from '../../mall/shopping/cashier'
import { bargainApi } from '../../src/server/bargain'
import { loses, open } from '../phone'

const [first, second] = ['13800000001', '13800000002']

/** Moves the clock; the demo mall's members cut the price meanwhile. */
function pass(minutes: number) {
  const later = Date.now() + minutes * 60_000
  vi.spyOn(Date, 'now').mockReturnValue(later)
}

const idOf = (address: string) => Number(/id=(\d+)/.exec(address)![1])

it('cuts a price once for the initiator and once for each friend, then orders at the lowest price', async () => {
  let phone = await open('plugins2/bargain/goodsDetail?proId=39')
  await phone.tap('立即砍价')
  await phone.sees('你一出手就帮自己砍掉了')
  expect(phone.asked(bargainApi.cut)).toHaveLength(1)
  const id = idOf(phone.address())

  phone = await open(`plugins2/bargain/joinBargain?id=${id}&pid=1`, { as: second })
  await phone.tap('立即帮砍')
  await phone.sees('你一出手就帮林小满砍掉了')
  phone = await open(`plugins2/bargain/joinBargain?id=${id}&pid=1`, { as: second })
  await phone.tap('立即帮砍')
  await phone.sees('你已经砍过了，不能再继续砍价了')

  for (let friends = 0; friends < 5; friends++) {
    pass(2)
    phone = await open(`plugins2/bargain/joinBargain?id=${id}`)
    await phone.sees('砍价榜')
  }
  // A second order replaces the first.
  const mine = () => orders(findMember(first)!).filter(({ detail }) => detail![0]!.goods_id === 39)
  for (const count of [1, 2]) {
    await phone.tap('去支付')
    await phone.sees('合计')
    await phone.tap('去支付')
    await phone.sees('确认支付')
    expect(mine()).toHaveLength(count)
    if (count === 1) phone = await open(`plugins2/bargain/joinBargain?id=${id}`)
  }
  expect(mine().map(({ status }) => status)).toEqual([0, 5])
})

it('makes the first cut once, although its answer is lost', async () => {
  const phone = await open('plugins2/bargain/goodsDetail?proId=48')
  loses(phone, bargainApi.cut)
  await phone.tap('立即砍价')
  await phone.sees('砍价榜 林小满')
  await phone.rests()
  expect(phone.text()).not.toContain('网络不给力')
  expect(phone.asked(bargainApi.cut)).toHaveLength(1)
})

it('buys before the lowest price is reached, then shows nothing left to cut', async () => {
  let phone = await open('plugins2/bargain/goodsDetail?proId=30')
  await phone.tap('立即砍价')
  await phone.sees('你一出手就帮自己砍掉了')
  const address = phone.address()
  phone = await open(address)
  await phone.sees('还差')
  await phone.tap('立即购买')
  await phone.sees('合计')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  settle([orders(findMember(first)!)[0]!])
  phone = await open(address)
  await phone.sees('砍价成功')
  expect(phone.text()).not.toContain('还差')
})
