import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, dispatch } from '../../mall/answer'
import { holding, movements } from '../../mall/ledger'
import { COINS } from '../../mall/lucky-draw/first-raffles'
import { entriesOf, findPeriod, periods, statusOf } from '../../mall/lucky-draw/periods'
import { findMember, logIn } from '../../mall/members'
import type { Entry } from '../../src/server/endpoint'
import { raffleApi, type RaffleDetail, RaffleStatus } from '../../src/server/raffle'
import { open, until } from '../phone'

const member = findMember('13800000001')!
const rival = findMember('13800000003')!
const newcomer = findMember('13800000005')!

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())
const later = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)
const DAY = 86_400

async function ask<Ask>(to: Entry<Ask, unknown>, of: Ask, who = member) {
  const { code, msg } = await dispatch(to, of as object, { 'x-access-token': logIn(who) })
  return code === 0 ? 'done' : msg
}

it('refuses codes against the rules and takes no coins', async () => {
  const open = periods().find(one => statusOf(one) === RaffleStatus.running && one.prize.limit === 5)!
  const future = periods().find(one => statusOf(one) === RaffleStatus.notStarted)!
  const past = periods().find(one => statusOf(one) === RaffleStatus.drawn)!
  const before = holding(newcomer, COINS)
  const join = (activity_id: number, amount: number) => ask(raffleApi.join, { activity_id, amount }, newcomer)
  expect(await join(open.id, 6)).toBe('每人限兑5个幸运号码')
  expect(await join(open.id, -1)).toBe('请选择号码数量')
  expect(await join(future.id, 1)).toBe('活动还未开始')
  expect(await join(past.id, 1)).toBe('本期已开奖')
  expect(holding(newcomer, COINS)).toBe(before)
  // Codes bought later count towards the same limit.
  expect(await join(open.id, 3)).toBe('done')
  expect(await join(open.id, 3)).toBe('每人限兑5个幸运号码')
  expect(await join(open.id, 2)).toBe('done')
  expect(entriesOf(open).filter(one => one.member === newcomer.id)).toHaveLength(1)
  expect(holding(newcomer, COINS)).toBe(before - 5)
})

it('exchanges points for coins, buys codes, wins, claims the prize and reviews it', async () => {
  const raffle = findPeriod(1)
  const [coins, points, rivals] = [holding(member, COINS), holding(member, 'score'), holding(rival, COINS)]
  const account = await open('loot/index/index')
  await account.tap(/哆币$/)
  await account.tap('积分转哆币')
  await account.type(/请输入你要转换/, '25')
  await account.sees('转成哆币 2.5')
  await account.tap('确定')
  await account.sees('夺宝服务')
  expect(holding(member, 'score')).toBe(points - 25)
  const phone = await open('loot/detail/detail?id=1')
  await phone.tap('立即夺宝')
  await phone.sees(`您的账户剩余：${coins + 2.5}哆币`)
  await phone.type('数量', '99')
  await phone.tap('确定夺宝')
  await phone.sees('每人限兑10个幸运号码')
  await phone.tap('立即夺宝')
  await phone.type('数量', '1')
  await phone.tap('增加')
  await phone.sees('消耗2哆币')
  await phone.tap('确定夺宝')
  await phone.sees('已参与(次)')
  expect(holding(member, COINS)).toBe(coins + 0.5)

  // The first code wins, which is this member's.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const [mine] = entriesOf(raffle)
  later(DAY)
  const won = await open(`loot/result/result?id=${mine!.id}`)
  await won.sees('恭喜您，中奖了！')
  await won.tap('我要兑奖')
  await won.sees('合计:')
  won.deaf = true
  await won.tap('确认兑奖')
  await won.sees('请先查看奖品订单，不要重复提交')
  won.deaf = false
  await won.tap('去查看')
  await won.sees(raffle.prize.goods.name)
  expect(await ask(raffleApi.claim, { join_id: mine!.id, remark: '', address_id: 1 })).toBe('奖品已兑换，请勿重复提交')
  // Losers don't get their coins back.
  expect(holding(rival, COINS)).toBe(rivals)
  expect(entriesOf(raffle).filter(({ won: code }) => code)).toEqual([mine])

  later(61)
  const parcel = await open('loot/orderList/orderList')
  await parcel.tap('待收货')
  await parcel.tap(raffle.prize.goods.name)
  await parcel.tap('查看物流')
  await parcel.sees('包裹等待揽收')
  await parcel.back()
  await parcel.tap('确认收货')
  // The list returns by itself, with the tab of orders to review.
  await parcel.tap('去评价')
  await parcel.tap('3星')
  await parcel.type(/商品满足你的期待吗/, '炸薯条很脆')
  await parcel.tap('确认发布')
  await parcel.sees('获得20积分')
  expect(movements(member)[0]).toMatchObject({ account: 'score', amount: 20 })

  const next = periods().find(one => one.prize === raffle.prize && statusOf(one) === RaffleStatus.running)!
  expect(next.term).toBe(raffle.term + 1)
  const reader = await open(`loot/detail/detail?id=${next.id}`, { as: false })
  await reader.sees('炸薯条很脆')
})

it('cancels a prize that is not claimed within a day', async () => {
  const prize = entriesOf(member).find(({ id }) => id === 1)!
  expect(prize.won).toBeTruthy()
  later(2 * DAY)
  expect(await ask(raffleApi.claim, { join_id: 1, remark: '', address_id: 1 })).toBe('兑奖时间已过')
  const phone = await open('loot/result/result?id=1')
  expect(await phone.find('我要兑奖')).toHaveProperty('disabled', true)
})

it('loses the answer to a review, then finds the review at the mall', async () => {
  const phone = await open('loot/publishComments/publishComments?id=2')
  const isReview = () => phone.calls.at(-1)?.path === raffleApi.review.path
  Object.defineProperty(phone, 'deaf', { get: isReview })
  await phone.type(/商品满足你的期待吗/, '灯光很柔和')
  await phone.tap('确认发布')
  await phone.sees('评价已发布')
  expect(phone.asked(raffleApi.review)).toHaveLength(1)
})

it('asks for the draw once when the time is up, also as a visitor', async () => {
  const { data } = (await dispatch(raffleApi.detail, { id: 3 }, {})) as unknown as { data: RaffleDetail }
  answer(raffleApi.detail, () => ({
    ...data,
    detail: { ...data.detail, status: RaffleStatus.running, count_down: -3 },
  }))
  const phone = await open('loot/detail/detail?id=3', { as: false })
  await phone.sees('开奖中')
  await until(() => expect(phone.asked(raffleApi.detail).length).toBeGreaterThan(1))
  await phone.rests()
  expect(phone.asked(raffleApi.draw)).toEqual([{ id: '3' }])
  await phone.misses('您还未登录')
})
