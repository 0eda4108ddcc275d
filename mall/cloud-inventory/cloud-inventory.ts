import {
  ChangeDirection,
  type CloudFigures,
  cloudInventoryApi,
  type CloudPayMethod,
} from '../../src/server/cloud-inventory.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { dayText, monthText, startOfWeek, timeText } from '../clock.ts'
import type { StockedGoods } from '../goods.ts'
import { checkPaymentPassword, move } from '../ledger.ts'
import { maskMobile, type Member, memberById, members } from '../members.ts'
import { cents, total, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { customersOf } from '../referrals.ts'
import { bankCards } from '../shopping/bank-cards.ts'
import {
  agentOf,
  agentsAbove,
  agentsBelow,
  appoint,
  assortment,
  AWARD_RATE,
  cloudCard,
  cloudGoods,
  pendingIncome,
  FUND,
  fundMovements,
  unitsHeld,
  allUnitsHeld,
  isAgent,
  levelOf,
  levels,
  moveUnits,
  priceFor,
  settledIncome,
  sumOf,
  unitMovements,
} from './agents.ts'
import { findPickUp, pickUp, pickUps, receive, statusOf, trackingNumber } from './pick-ups.ts'
import { placeRestockOrder } from './restocking.ts'

/** Units in one restock order. */
const MAX_QUANTITY = 50

const profitOf = (member: Member, goods: StockedGoods) => yuan(goods.price - priceFor(member, goods))
const matches = (member: Member, keyword: unknown) =>
  !keyword || member.nickname.includes(String(keyword)) || String(member.id) === String(keyword)

answer(cloudInventoryApi.info, (_, { member }) => {
  const { level, above } = agentOf(member)
  return {
    agent_avatar_url: member.avatar,
    agent_nickname: member.nickname,
    agent_user_id: member.id,
    agent_level_name: levelOf(level).name,
    parent_user_nickname: above?.nickname ?? '',
    agent_stock_goods_amount: allUnitsHeld(member),
    agent_frozen_price: yuan(pendingIncome(member)),
    agent_price: yuan(settledIncome(member)),
    is_achievement: agentsBelow(member).length ? 1 : 0,
  }
})

answer(cloudInventoryApi.stock, ({ page, limit }, { member }) => {
  const rows = assortment.map(goods => ({
    ...cloudCard(goods),
    agent_goods_num: unitsHeld(member, goods),
    goods_price: yuan(goods.price),
    level_agent_price: yuan(priceFor(member, goods)),
    profit: profitOf(member, goods),
  }))
  return pageOf(
    rows.toSorted((one, other) => other.agent_goods_num - one.agent_goods_num),
    page,
    limit,
  )
})
answer(cloudInventoryApi.stockTotal, (_, { member }) => allUnitsHeld(member))

answer(cloudInventoryApi.restockGoods, ({ goods_id }, { member }) => {
  const goods = cloudGoods(goods_id)
  return {
    ...cloudCard(goods),
    agent_price: yuan(priceFor(member, goods)),
    profit: profitOf(member, goods),
    is_allow_fill: 0,
    order_num_limit: MAX_QUANTITY,
  }
})
const waysToPay = (member: Member): CloudPayMethod[] => [
  { payment_type: 'balance', payment_name: '余额支付', icon: picture('balance.webp') },
  { payment_type: 'wechat', payment_name: '微信支付', icon: picture('wechat.webp') },
  { payment_type: 'alipay', payment_name: '支付宝支付', icon: picture('alipay.webp') },
  {
    payment_type: 'joinpay_fast',
    payment_name: '银行卡支付',
    icon: picture('joinpay_fast.webp'),
    fast_card: bankCards(member).map(({ is_auth, ...card }) => ({ ...card, is_sign: is_auth ? 1 : 0 })),
  },
]
answer(cloudInventoryApi.restockPayTypes, (_, { member }) => ({ payment: waysToPay(member) }))
answer(cloudInventoryApi.passwordStatus, (_, { member }) => ({
  user_transaction_password: member.paymentPassword ? 1 : 0,
  pay_password_status: 1,
}))
answer(cloudInventoryApi.restock, ({ pay_money, pay_type, num, goods_id, transaction_password }, { member }) => {
  const goods = cloudGoods(goods_id)
  if (num > MAX_QUANTITY) refuse(`该商品的补货数量最多为${MAX_QUANTITY}件`)
  if (cents(priceFor(member, goods) * num) !== cents(pay_money)) refuse('补货价已变动')
  if (pay_type === 'balance') checkPaymentPassword(member, transaction_password)
  return { union_id: placeRestockOrder(member, [{ goods, num }]).id }
})

answer(cloudInventoryApi.findMember, ({ id }) => {
  const member = members.find(known => String(known.id) === String(id)) ?? refuse('没有该用户')
  return { id: member.id, nickname: member.nickname }
})
answer(cloudInventoryApi.handOverGoods, ({ goods_id }, { member }) => {
  // Refuses members who aren't agents.
  agentOf(member)
  return cloudCard(cloudGoods(goods_id))
})
answer(cloudInventoryApi.handOver, ({ target_user_id, goods_id, num }, { member }) => {
  const receiver = members.find(({ id }) => id === Number(target_user_id)) ?? refuse('没有该用户')
  if (!agentsAbove(receiver).includes(member)) refuse('只能给下级代理配货')
  moveUnits('cloud_give', cloudGoods(goods_id), Number(num), member, receiver)
  return null
})

answer(cloudInventoryApi.pickUpGoods, ({ goods_id }, { member }) => {
  // Refuses members who aren't agents.
  agentOf(member)
  return { ...cloudCard(cloudGoods(goods_id)), pay_password_status: 1 }
})
answer(cloudInventoryApi.pickUp, ({ goods_id, num, address_id, password }, { member }) => {
  checkPaymentPassword(member, password)
  pickUp(member, cloudGoods(goods_id), Number(num), address_id)
  return null
})
answer(cloudInventoryApi.pickUps, ({ page, limit }, { member }) =>
  pageOf(
    pickUps(member).map(order => ({
      id: order.id,
      status: statusOf(order),
      goods_cover_pic: picture(order.goods.pictures[0]!),
      goods_name: order.goods.name,
      num: order.num,
      name: order.name,
      mobile: order.mobile,
      address: order.address,
      created_at: timeText(order.at),
    })),
    page,
    limit,
  ),
)
answer(cloudInventoryApi.confirmPickUp, ({ id }, { member }) => {
  receive(member, id)
  return null
})
answer(cloudInventoryApi.pickUpOrder, ({ id }, { member }) => {
  const order = findPickUp(member, id)
  return {
    goods_cover_pic: picture(order.goods.pictures[0]!),
    goods_name: order.goods.name,
    num: order.num,
    express_no: trackingNumber(member, order),
    express_code: 'XD',
  }
})

const directionOf = (amount: number) => (amount > 0 ? ChangeDirection.in : ChangeDirection.out)

for (const [entry, direction] of [
  [cloudInventoryApi.stockIn, ChangeDirection.in],
  [cloudInventoryApi.stockOut, ChangeDirection.out],
] as const)
  answer(entry, ({ page, limit, goods_id, month }, { member }) => {
    const rows = unitMovements(member)
      .filter(({ amount, goods }) => directionOf(amount) === direction && (!goods_id || goods.id === Number(goods_id)))
      .map(({ changes_type, text, amount, at, goods }) => ({
        changes_type,
        text,
        changes_dir: direction,
        num: Math.abs(amount),
        created_at: timeText(at),
        goods_name: goods.name,
      }))
    return pageOf(
      rows.filter(({ created_at }) => created_at.startsWith(month ?? '')),
      page,
      limit,
    )
  })

answer(cloudInventoryApi.funds, ({ page, limit, changes_type, changes_dir, month }, { member }) => {
  const wantsIncome = Number(changes_dir) === ChangeDirection.in
  const rows = fundMovements(member)
    .filter(movement => !changes_type || movement.changes_type === Number(changes_type))
    .filter(({ amount, at }) => amount > 0 === wantsIncome && timeText(at).startsWith(month ?? ''))
    .map(({ title, at, note, amount, isSettled }) => ({
      changes_desc: title,
      updated_at: at,
      goods_name: note,
      changes_dir: directionOf(amount),
      money: yuan(Math.abs(amount)),
      is_settle: isSettled ? 1 : 0,
    }))
  return pageOf(rows, page, limit)
})
answer(cloudInventoryApi.moveToBalance, ({ money }, { member }) => {
  const amount = Number(money)
  if (!/^\d+(\.\d{1,2})?$/.test(String(money)) || !amount) refuse('请输入正确的金额')
  if (amount > settledIncome(member)) refuse('输入的金额大于已结算收益')
  move(member, FUND, -amount, '提现', 'cloud_out')
  move(member, 'balance', amount, '云仓收益', 'convert')
  return null
})

/** An agent's figures since a day or month, or in all. */
function figuresSince(begin: string, member: Member): CloudFigures {
  const isCounted = (at: number) => timeText(at) >= begin
  const units = unitMovements(member).filter(({ at }) => isCounted(at))
  const funds = fundMovements(member).filter(({ at }) => isCounted(at))
  return {
    income: yuan(sumOf(funds.filter(({ amount }) => amount > 0))),
    expend: yuan(-sumOf(funds.filter(({ amount }) => amount < 0))),
    stock_increase: sumOf(units.filter(({ amount }) => amount > 0)),
    stock_deduction: -sumOf(units.filter(({ amount }) => amount < 0)),
    new_user: customersOf(member).filter(({ joinedAt }) => isCounted(joinedAt)).length,
    new_agent: agentsBelow(member).filter(agent => isCounted(agentOf(agent).since)).length,
  }
}
answer(cloudInventoryApi.report, (_, { member }) => {
  // Refuses members who aren't agents.
  agentOf(member)
  return {
    all: figuresSince('', member),
    week: figuresSince(dayText(startOfWeek()), member),
    month: figuresSince(monthText(), member),
  }
})

const personOf = (member: Member) => ({
  avatar_url: member.avatar,
  nickname: member.nickname,
  user_id: member.id,
  mobile: maskMobile(member.mobile),
})
answer(cloudInventoryApi.members, ({ page, limit, is_has_mobile, keyword }, { member }) =>
  pageOf(
    customersOf(member)
      .filter(customer => Number(Boolean(customer.mobile)) === Number(is_has_mobile) && matches(customer, keyword))
      .map(customer => ({ ...personOf(customer), inviter_at: timeText(customer.joinedAt) })),
    page,
    limit,
  ),
)
answer(cloudInventoryApi.levels, () => levels)
answer(cloudInventoryApi.wholesalers, ({ page, limit, keyword, level }, { member }) =>
  pageOf(
    agentsBelow(member)
      .filter(agent => (!level || agentOf(agent).level === Number(level)) && matches(agent, keyword))
      .map(agent => ({
        ...personOf(agent),
        inviter_at: timeText(agentOf(agent).since),
        stock_goods_count: allUnitsHeld(agent),
        level_name: levelOf(agentOf(agent).level).name,
      })),
    page,
    limit,
  ),
)
answer(cloudInventoryApi.supplier, (_, { member }) => {
  const { above } = agentOf(member)
  if (above) return { ...personOf(above), level_name: levelOf(agentOf(above).level).name }
  return { avatar_url: picture('logo.webp'), nickname: '商城总仓', user_id: 0, mobile: '', level_name: '' }
})

/**
 * How many more agents of a level a member may appoint: three times the level's number in all, but none of their own
 * level or a higher one.
 */
const quotaOf = (member: Member, level: number) =>
  level > agentOf(member).level
    ? 3 * level - agentsBelow(member).filter(agent => agentOf(agent).level === level).length
    : 0
answer(cloudInventoryApi.quotas, (_, { member }) => ({
  list: levels
    .filter(({ is_use }) => is_use)
    .map(({ name, level }) => ({ level_name: name, num: quotaOf(member, level) })),
}))
answer(cloudInventoryApi.appoint, ({ target_user_id, level }, { member }) => {
  const newAgent = members.find(({ id }) => id === Number(target_user_id)) ?? refuse('没有该用户')
  if (isAgent(newAgent)) refuse('该用户已经是代理')
  if (quotaOf(member, levelOf(level).level) < 1) refuse('该等级的代理名额不足')
  appoint(newAgent, Number(level), member)
  return null
})

/** An agent's awards: one for each restock order of an agent below. */
const awardsOf = (member: Member) =>
  fundMovements(member)
    .filter(({ kind }) => kind === 'cloud_award')
    .map(({ amount, at, isSettled, by: id, price }, index, { length }) => {
      const agent = memberById(id!)
      const paid = yuan(price)
      return {
        id: length - index,
        grant_level: 1,
        achievement_sum: paid,
        award_proportion: String(AWARD_RATE * 100),
        actual_money: yuan(amount),
        created_at: at,
        is_settlement: isSettled ? 1 : 0,
        user: { id: agent.id, avatar_url: agent.avatar, nickname: agent.nickname, mobile: maskMobile(agent.mobile) },
        personal_achievement: paid,
      }
    })
answer(cloudInventoryApi.awards, ({ page, parent_team }, { member }) => {
  const awards = awardsOf(member)
  if (parent_team)
    return pageOf(
      awards.filter(({ id }) => id === Number(parent_team)),
      page,
    )
  const awardSum = (isSettled: boolean) =>
    total(awards, award => (Boolean(award.is_settlement) === isSettled ? Number(award.actual_money) : 0))
  return { ...pageOf(awards, page), statistics: { frozen_price: awardSum(false), price: awardSum(true) } }
})
