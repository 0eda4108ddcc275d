import { expect, it } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { findMember } from '../../mall/members'
import { placeOrder, setStatus } from '../../mall/orders'
import { areaAgentApi } from '../../src/server/area-agent'
import { teamCustomerApi } from '../../src/server/customer'
import { OrderStatus } from '../../src/server/order'
import {
  agentApi,
  bonusAgentApi,
  storeShareholderApi,
  shareholderApi,
  courseAgentApi,
  teamAgentApi,
} from '../../src/server/programme'
import { scoreLevelApi } from '../../src/server/score-level'
import { say } from '../chains/say'
import { open } from '../phone'

const newcomer = '13800000008'

it.each([
  ['plugins2/merchants-bonus/dealer/index?name=招商分红', bonusAgentApi, '招商分红', [0, 7, 0]],
  ['plugins2/tovrel/education/index', teamAgentApi, '平级奖', [0, 1, 0]],
] as const)('chooses a kind of reward, then goes back to the first one: %s', async (address, entries, kind, types) => {
  const phone = await open(address)
  await phone.sees('收益明细')
  await phone.tap(kind)
  await phone.rests()
  await phone.tap('我的收益')
  await phone.rests()
  expect(phone.asked(entries.log).map(({ type }) => Number(type))).toEqual(types)
})

it("opens the dealers' page with type 2, then sees the agents of courses", async () => {
  const phone = await open('plugins/extensions/dealer/index?type=2&title=课程代理', { isHanded: true })
  await phone.sees('短视频运营从零到一')
  expect(phone.text()).toContain('课程代理')
  expect(phone.text()).not.toContain('我的团队')
  expect(phone.asked(agentApi.info)).toEqual([])
  expect(phone.asked(courseAgentApi.log)).toHaveLength(1)
})

it('filters the whole team by direct and indirect customers, and keeps the choice', async () => {
  const phone = await open('plugins2/tovrel/education/agency')
  await phone.sees('周一航')
  for (const name of ['间推客户', '金牌经销商', '全部']) {
    await phone.tap(name)
    await phone.rests()
  }
  const asked = phone.asked(teamAgentApi.team).slice(1)
  expect(asked.map(({ level, flag }) => [Number(level), Number(flag)])).toEqual([
    [0, 1],
    [0, 2],
    [2, 0],
    [0, 2],
  ])
})

it("lists a team's direct customers, then the indirect ones, also under another tab", async () => {
  const phone = await open('plugins/extensions/dealer/team')
  await phone.sees('陈默')
  await phone.tap(/间推客户/)
  await phone.misses('陈默')
  await phone.tap('经销')
  await phone.rests()
  expect(phone.asked(teamCustomerApi.list).at(-1)).toMatchObject({ flag: 2 })
})

it('opens a team that the mall refuses, then still sees the referrer', async () => {
  answer(teamCustomerApi.info, () => refuse('暂无权限'))
  const phone = await open('plugins/extensions/dealer/team')
  await phone.sees('暂无权限')
  expect(phone.text()).toContain('推荐人: ')
})

it.each(['plugins/extensions/partner/index', 'plugins2/merchants-bonus/partner/index'])(
  'sends away who is no shareholder, and shows the others what was settled: %s',
  async address => {
    let phone = await open(address, { as: newcomer })
    await phone.sees('你不是股东')
    // The phone was locked for a moment.
    document.dispatchEvent(new Event('visibilitychange'))
    await phone.rests()
    await phone.tap('确定')
    await phone.misses('你不是股东')
    expect(phone.address()).not.toContain('partner')
    expect(phone.asked(shareholderApi.log)).toEqual([])

    phone = await open(address)
    await phone.tap('结算记录')
    await phone.sees('到账金额')
  },
)

it("exchanges score for a level, then can't do so again this month, also after a lost answer", async () => {
  const phone = await open('mch/pro_wisdom/change_level/index')
  await phone.tap('提交')
  await phone.sees('请选择您要转换的等级')
  await phone.tap('我要转等级')
  await phone.tap('LV2')
  await phone.sees('120 需要扣除的分值')
  phone.deaf = true
  await phone.tap('提交')
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees(/智赋分销等级： LV2/)
  await phone.back()
  await phone.tap('我要转等级')
  await phone.sees('您本月已兑换过等级')
  await phone.tap('提交')
  expect(phone.asked(scoreLevelApi.exchange)).toHaveLength(2)
})

it('exchanges score for a level between two purchases of a friend, then only the second one gives a commission', async () => {
  const member = findMember('13800000002')!
  const earnsBy = async () => {
    const earned = async () => Number((await say(member, scoreLevelApi.info, undefined)).data.info.total_direct_price)
    const before = await earned()
    const line = { id: 12, goods_attr_id: findGoods(12).skus[0]!.id, num: 1, cart_id: 0 }
    const list = [{ mch_id: 0, goods_list: [line], use_coupon_list: [] }]
    const ask = { list, user_address_id: 0, use_score: 0, deduct_currencies: [] }
    const [bought] = placeOrder(findMember('13800000005')!, ask, { pickup: '到店自提' })
    setStatus(bought!, OrderStatus.unsent)
    setStatus(bought!, OrderStatus.received)
    return (await earned()) - before
  }
  expect(await earnsBy()).toBe(0)
  expect((await say(member, scoreLevelApi.exchange, { id: 1 })).msg).toBe('兑换成功')
  expect(await earnsBy()).toBeGreaterThan(0)
})

it("opens programmes with large sums, then only the dealers' are shortened", async () => {
  for (const { info } of [agentApi, teamAgentApi])
    answer(info, () => ({
      nickname: '林小满',
      user_id: 1,
      frozen_price: 12_345.6,
      is_price: '20000',
      total_price: 9999.5,
    }))
  // This entry sends `totalCount`.
  answer(agentApi.log, () => ({
    list: [{ nickname: '许知夏', user_id: 2, created_at: '2026-12-01 10:00', price: '3.00', order_no: 'D1' }],
    pagination: { totalCount: 1 },
  }))
  let phone = await open('plugins/extensions/dealer/index')
  await phone.sees('1万+元 未结算 2万元 已结算 0.00元 昨日收益 9999.50元 总收益')
  await phone.sees('没有更多了')
  phone = await open('plugins2/tovrel/education/index')
  await phone.sees('12345.6元 未结算 20000元 已结算 0元 昨日收益 9999.5元 总收益')
})

it('chooses a level that then costs more, and sees the new cost', async () => {
  let cost = 120
  answer(scoreLevelApi.offer, () => ({
    highest_level: 3,
    highest_score_val: 300,
    level_list: [{ id: 2, name: 'LV2', upgrade_score_val: cost }],
  }))
  answer(scoreLevelApi.exchange, () => {
    cost = 150
    return refuse('所需分值已调整')
  })
  const phone = await open('mch/pro_wisdom/change_level/index', { as: newcomer })
  await phone.tap('我要转等级')
  await phone.tap('LV2')
  await phone.sees('120 需要扣除的分值')
  await phone.tap('提交')
  await phone.sees('150 需要扣除的分值')
})

it.each([
  ['plugins2/tovrel/education/agency', '金牌经销商'],
  ['plugins/extensions/partner/agency', '银牌股东'],
])('returns to a team on a lost network, then still sees the chosen level: %s', async (address, level) => {
  const phone = await open(address)
  await phone.tap(level)
  await phone.rests()
  phone.deaf = true
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.sees('未能更新')
  expect(phone.text()).toContain(`全部 普通会员 ${level}`)
  expect(phone.text()).toContain('周一航')
})

it('returns to a team that has a new level, then still sees the members of the chosen one', async () => {
  const level_list = [{ level: 2, name: '金牌', total: 1 }]
  const member = { created_at: '2026-12-01', team_count: 0, first_team_count: 0, other_team_count: 0, total_price: 0 }
  answer(agentApi.team, ({ level }) => ({
    level_list,
    list: [{ ...member, user_id: 10 + level, nickname: Number(level) === 2 ? '金会员' : '银会员' }],
    pagination: { page_count: 1 },
  }))
  const phone = await open('plugins/extensions/dealer/agency')
  await phone.tap('金牌')
  await phone.sees('金会员')
  level_list.unshift({ level: 1, name: '银牌', total: 1 })
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.sees('银牌')
  await phone.rests()
  expect(phone.top.querySelector('[aria-selected=true]')?.textContent).toBe('金牌')
  expect(phone.text()).toContain('金会员')
})

it("opens a shareholder's team without their record, then sees the team", async () => {
  answer(storeShareholderApi.info, () => refuse('暂无权限'))
  const phone = await open('plugins2/merchants-bonus/partner/agency')
  await phone.sees('周一航')
})

it('opens the points log, then sees the sum of both commissions', async () => {
  const row = { total_direct_price: '1.10', total_indirect_price: '2.20', reward_score: 5 }
  answer(scoreLevelApi.commissions, () => ({ list: [row], page_count: 1 }) as never)
  const phone = await open('mch/pro_wisdom/integral/index')
  await phone.sees('+3.3元')
})

it.each([
  ['plugins/extensions/dealer/team', teamCustomerApi.info, '团队会员 0人 省级代理'],
  ['plugins2/tovrel/education/achievement', teamAgentApi.achievement, '0单 团队单量'],
  ['mch/pro_wisdom/index', scoreLevelApi.info, 'LV0'],
  ['plugins/extensions/area2/myArea/myArea', areaAgentApi.info, '当前身份：暂无'],
] as const)('opens %s before the mall has a record of the member, then sees the page', async (address, entry, text) => {
  answer<never, unknown>(entry, () => null)
  const phone = await open(address)
  await phone.sees(text)
})
