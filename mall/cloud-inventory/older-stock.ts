import { stockAgentApi, type StockReward } from '../../src/server/stock.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, dayText, monthText, startOfWeek, now, timeText } from '../clock.ts'
import { maskMobile, type Member, members } from '../members.ts'
import { yuan } from '../money.ts'
import {
  agentOf,
  agentsBelow,
  assortment,
  cloudCard,
  cloudGoods,
  type FundMovement,
  pendingIncome,
  fundMovements,
  unitsHeld,
  levelOf,
  levels,
  priceFor,
  sumOf,
} from './agents.ts'
import { pickUp, pickUps, receive, statusOf } from './pick-ups.ts'
import { findRestockOrder, payByApp, payFromBalance, placeRestockOrder } from './restocking.ts'

answer(stockAgentApi.info, (_, { member }) => {
  const { level, above } = agentOf(member)
  const incomes = fundMovements(member).filter(({ amount }) => amount > 0)
  /** The income since a day or month, or in all. */
  const since = (begin: string) => yuan(sumOf(incomes.filter(({ at }) => timeText(at) >= begin)))
  const yesterday = dayText(now() - DAY)
  return {
    avatar_url: member.avatar,
    nickname: member.nickname,
    user_id: member.id,
    level_name: levelOf(level).name,
    frozen_price: yuan(pendingIncome(member)),
    total_price: since(''),
    yesterday_price: yuan(sumOf(incomes.filter(({ at }) => timeText(at).startsWith(yesterday)))),
    week_price: since(dayText(startOfWeek())),
    month_price: since(monthText()),
    is_parent: above ? 1 : 0,
    parent_avatar_url: above?.avatar ?? '',
    parent_name: above?.nickname ?? '',
    parent_level_name: above ? levelOf(agentOf(above).level).name : '',
    parent_mobile: above ? maskMobile(above.mobile) : '',
    level_list: levels
      .filter(({ is_use }) => is_use)
      .map(({ name, level }) => ({
        name,
        level,
        count: agentsBelow(member).filter(agent => agentOf(agent).level === level).length,
      })),
  }
})

answer(stockAgentApi.goods, ({ page }, { member }) =>
  pageOf(
    assortment
      .filter(goods => unitsHeld(member, goods))
      .map(goods => ({
        ...cloudCard(goods),
        num: unitsHeld(member, goods),
        stock_price: yuan(priceFor(member, goods)),
        sale_price: yuan(goods.price),
      })),
    page,
  ),
)
answer(stockAgentApi.ship, ({ goods_id, num, address_id }, { member }) => {
  pickUp(member, cloudGoods(goods_id), Number(num), address_id)
  return null
})
answer(stockAgentApi.shipments, ({ page, type }, { member }) =>
  pageOf(
    pickUps(member)
      .filter(order => statusOf(order) === Number(type))
      .map(order => ({
        ...cloudCard(order.goods),
        id: order.id,
        num: order.num,
        name: order.name,
        mobile: order.mobile,
        address: order.address,
        status: statusOf(order),
      })),
    page,
  ),
)
answer(stockAgentApi.confirm, ({ order_id }, { member }) => {
  receive(member, order_id)
  return null
})

answer(stockAgentApi.restockGoods, (_, { member }) => ({
  list: assortment
    .filter(goods => priceFor(member, goods))
    .map(goods => ({
      ...cloudCard(goods),
      stock_num: unitsHeld(member, goods),
      price: yuan(priceFor(member, goods)),
      origin_price: yuan(goods.price),
      buy_num: 0,
    })),
}))
answer(stockAgentApi.restock, ({ order_detail }, { member }) => {
  const lines = order_detail.map(({ goods_id, num }) => ({ goods: cloudGoods(goods_id), num: Number(num) }))
  return { order_id: placeRestockOrder(member, lines).id }
})
answer(stockAgentApi.payData, ({ order_id, pay_type }, visit) => {
  const { member } = visit
  const order = findRestockOrder(member, order_id) ?? refuse('请先提交订单')
  if (pay_type === 'WECHAT_PAY') return { config: payByApp(member, order) }
  payFromBalance(member, order)
  visit.msg = '支付成功'
  return null
})

const rewards = (member: Member, isWanted: (movement: FundMovement) => boolean) =>
  fundMovements(member)
    .filter(movement => movement.amount > 0 && isWanted(movement))
    .map(({ id, amount, at, note, source, by: buyerId, price }): StockReward => {
      const buyer = members.find(member => member.id === buyerId)
      return {
        avatar_url: buyer?.avatar ?? '',
        nickname: buyer?.nickname ?? source,
        user_id: buyer?.id ?? 0,
        created_at: timeText(at),
        goods_name: note,
        order_price: yuan(price),
        order_no: `YC${at}${id}`,
        price: yuan(amount),
      }
    })
answer(stockAgentApi.goodsIncome, ({ page }, { member }) =>
  pageOf(
    rewards(member, ({ kind }) => kind !== 'cloud_award'),
    page,
  ),
)
answer(stockAgentApi.orderRewards, ({ page }, { member }) =>
  pageOf(
    rewards(member, ({ kind }) => kind === 'cloud_award'),
    page,
  ),
)
/** Always empty: no agent in the demo mall has one of the same level below them. */
answer(stockAgentApi.levelRewards, ({ page }) => pageOf([], page))
