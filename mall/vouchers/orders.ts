import type { RechargePayEntry } from '../../src/server/payment.ts'
import { voucherApi, type VoucherOrder, VoucherOrderStatus } from '../../src/server/voucher.ts'
import { amountOf, payIn } from '../account/recharge.ts'
import { answer, pageOf, perMember } from '../answer.ts'
import { DAY, dayText, monthText, now, openedAt, timeText } from '../clock.ts'
import { checkPaymentPassword, holding, addPastMovements, move, type Past } from '../ledger.ts'
import { type Member, initialMembers } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { customersOf } from '../referrals.ts'
import { signedCards } from '../shopping/bank-cards.ts'
import {
  accountOf,
  cashableTurnover,
  checkAccount,
  entryOf,
  hasShop,
  ledgerOf,
  received,
  sumOf,
  VOUCHERS,
  yieldsOf,
} from './accounts.ts'

/** Each order is paid back in parts, one a week. */
const PARTS = 10
const DAYS_PER_PART = 7

interface KeptVoucherOrder {
  id: number
  isShops: boolean
  money: number
  daysAgo: number
  at: number
  isActive: boolean
}

const beginnings = (member: Member): [money: number, daysAgo: number][] =>
  member.id === 1
    ? [
        [200, 2],
        [500, 45],
        [1000, 96],
      ]
    : [[100, 24]]

const orders = perMember<KeptVoucherOrder[]>(member => {
  if (!initialMembers.includes(member)) return []
  const bought = beginnings(member)
  const made = [false, ...(hasShop(member) ? [true] : [])].flatMap(isShops =>
    bought.map(([money, daysAgo], at) => ({
      id: bought.length - at + (isShops ? bought.length + 1 : 0),
      isShops,
      money,
      daysAgo,
      at: openedAt - daysAgo * DAY,
      isActive: true,
    })),
  )
  // An order that becomes active with the member's next purchase.
  const inactive = { id: made.length + 1, isShops: false, money: 300, daysAgo: 1, at: openedAt - DAY }
  return [...(member.id === 1 ? [{ ...inactive, isActive: false }] : []), ...made]
})

const partsOf = ({ daysAgo, isActive }: KeptVoucherOrder) =>
  isActive ? Math.min(PARTS, Math.floor(daysAgo / DAYS_PER_PART)) : 0
const numberOf = ({ id, isShops }: KeptVoucherOrder) => `XF${isShops ? 'S' : 'M'}${String(id).padStart(6, '0')}`

addPastMovements(member =>
  orders(member).flatMap((order): Past[] => {
    const of = { account_type: order.isShops ? 1 : 0 }
    const gifts = Array.from({ length: partsOf(order) }, (_, part): Past => [
      order.daysAgo - (part + 1) * DAYS_PER_PART,
      accountOf('gift_voucher', of),
      order.money / PARTS,
      '消费券订单赠送',
      'gift',
      VOUCHERS,
      numberOf(order),
    ])
    if (order.isShops || !order.isActive) return gifts
    return [[order.daysAgo, 'voucher', order.money, `${VOUCHERS}订单`, 'recharge'], ...gifts]
  }),
)

function addOrder(member: Member, money: number) {
  const all = orders(member)
  for (const order of all) {
    if (order.isActive) continue
    Object.assign(order, { isActive: true, daysAgo: 0, at: now() })
    move(member, 'voucher', order.money, `${VOUCHERS}订单激活`, 'recharge')
  }
  const id = Math.max(0, ...all.map(({ id }) => id)) + 1
  all.unshift({ id, isShops: false, money, daysAgo: 0, at: now(), isActive: true })
}

function statusOf(order: KeptVoucherOrder) {
  const { inactive, completed, running, pending } = VoucherOrderStatus
  const parts = partsOf(order)
  if (!order.isActive) return inactive
  if (parts === PARTS) return completed
  return parts ? running : pending
}

function recordOf(order: KeptVoucherOrder): VoucherOrder {
  const parts = partsOf(order)
  const income = (order.money * parts) / PARTS
  return {
    id: order.id,
    status: statusOf(order),
    created_at: dayText(order.at),
    release_at: dayText(order.at + PARTS * DAYS_PER_PART * DAY),
    now_money: yuan(order.money),
    income: yuan(income),
    can_income: yuan(order.money - income),
    can_cash_money: yuan(income),
    out_no: numberOf(order),
  }
}

const ordersOf = (member: Member, { account_type }: { account_type?: unknown }) =>
  orders(member).filter(({ isShops }) => isShops === (Number(account_type) === 1))

answer(voucherApi.info, (of, { member }) => {
  checkAccount(member, of)
  const active = ordersOf(member, of).filter(({ isActive }) => isActive)
  const living = ledgerOf(member, 'living_voucher')
  const month = monthText()
  const turnover = ledgerOf(member, 'shop_turnover')
  const [earned, used] = [false, true].map(isUsed =>
    sumOf(turnover.filter(({ kind }) => (kind === 'withdraw') === isUsed)),
  )
  return {
    info: {
      diy_name: VOUCHERS,
      money: yuan(holding(member, accountOf('voucher', of))),
      out_info: {
        money: total(active, ({ money }) => money),
        out_money: yuan(holding(member, accountOf('gift_voucher', of))),
        wait_money: total(active.map(recordOf), ({ can_income }) => can_income),
        other_money: yuan(holding(member, accountOf('allowance', of))),
      },
      basic_salary: {
        basic_salary: yuan(sumOf(living.filter(({ at }) => timeText(at).startsWith(month)))),
        total_basic_salary: yuan(sumOf(living)),
        recommend: yuan(performance(member) * REFERRAL_SHARE),
      },
      ...yieldsOf(member, of),
      ...(Number(of.account_type) === 1 && {
        merchant_info: {
          total_turnover: yuan(earned!),
          used_turnover: yuan(-used!),
          wait_turnover: yuan(sumOf(turnover)),
          can_cash_turnover: yuan(cashableTurnover(member)),
        },
      }),
    },
  }
})

const orderedBy = (member: Member) => sum(ordersOf(member, {}), ({ money, isActive }) => (isActive ? money : 0))
/** The part of the customers' orders that the member gets. */
const REFERRAL_SHARE = 0.02
const performance = (member: Member) => sum(customersOf(member), orderedBy)

answer(voucherApi.recommended, (_, { member }) => {
  const customers = customersOf(member)
  const rows = customers.map(customer => ({
    created_at: timeText(customer.joinedAt),
    avatar_url: customer.avatar,
    nickname: customer.nickname,
    user_id: customer.id,
    desc: `累计消费券订单 ${yuan(orderedBy(customer))}`,
  }))
  return {
    ...pageOf(rows, 1, 50),
    recommender_num: customers.length,
    recommender_money: yuan(performance(member)),
  }
})

answer(voucherApi.orders, ({ page, type, ...of }, { member }) => {
  const rows = ordersOf(member, of).map(recordOf)
  return pageOf(
    rows.filter(({ status }) => Number(type) < 0 || status === Number(type)),
    page,
  )
})

answer(voucherApi.orderLog, ({ page, id, ...of }, { member }) => {
  const order = ordersOf(member, of).find(order => order.id === Number(id))
  const gifts = ledgerOf(member, accountOf('gift_voucher', of)).filter(({ note }) => order && note === numberOf(order))
  return pageOf(gifts.map(entryOf), page)
})

/** The fee of an order that is paid with received vouchers, in percent. */
const FEE = 5

answer(voucherApi.giftInfo, (of, { member }) => {
  const gifts = accountOf('gift_voucher', of)
  const inactive = ordersOf(member, of).filter(({ isActive }) => !isActive)
  const available = holding(member, gifts)
  return {
    out_money: yuan(available),
    freeze_out_money: total(inactive, ({ money }) => money),
    income: yuan(sumOf(received(ledgerOf(member, gifts)))),
    return_info: [50, 100, 200, 500, 1000].filter(amount => amount <= available),
    return_scale: FEE,
    is_transaction_password: member.paymentPassword ? 1 : 0,
    pay_password_status: 1,
  }
})

/** The tab of a movement: 2 for orders, 1 for beans, 0 for others. */
const tabOf = (kind: string) => (kind === 'gift' ? 2 : kind === 'yield' ? 1 : 0)

answer(voucherApi.giftLog, ({ page, type, ...of }, { member }) => {
  const all = ledgerOf(member, accountOf('gift_voucher', of))
  return pageOf(all.filter(({ kind }) => Number(type) < 0 || tabOf(kind) === Number(type)).map(entryOf), page)
})

answer(voucherApi.turnIntoOrder, ({ money, transaction_password }, visit) => {
  const { member } = visit
  const amount = amountOf(money)
  checkPaymentPassword(member, transaction_password)
  move(member, 'gift_voucher', -amount, '复购消费券', 'comeback')
  const rest = Math.round(amount * (100 - FEE)) / 100
  move(member, 'voucher', rest, `复购${VOUCHERS}订单`, 'comeback')
  addOrder(member, rest)
  visit.msg = '复购成功'
  return null
})

const ways = (member: Member): RechargePayEntry[] => [
  { pay_type: 'balance', name: '余额支付', icon: picture('balance.webp') },
  { pay_type: 'wechat', name: '微信支付', icon: picture('wechat.webp') },
  { pay_type: 'alipay', name: '支付宝支付', icon: picture('alipay.webp') },
  { pay_type: 'joinpay_fast', name: '银行卡支付', icon: picture('joinpay_fast.webp'), fast_card: signedCards(member) },
]

answer(voucherApi.rechargeSettings, (_, { member }) => ({
  diy_name: VOUCHERS,
  consumption_protect_money: yuan(holding(member, 'voucher')),
  payment: ways(member),
  list: [100, 200, 500, 1000, 2000].map(recharge_money => ({ recharge_money })),
  is_user_recharge_num: 1,
  is_transaction_password: member.paymentPassword ? 1 : 0,
  is_pay_password: 1,
}))

answer(voucherApi.recharge, (ask, visit) => {
  const { member } = visit
  checkAccount(member, {})
  const amount = amountOf(ask.pay_price)
  const arrive = () => {
    move(member, 'voucher', amount, `${VOUCHERS}订单`, 'recharge')
    addOrder(member, amount)
  }
  if (ask.pay_type !== 'balance') return payIn(member, ask, arrive)
  checkPaymentPassword(member, ask.transaction_password)
  move(member, 'balance', -amount, `${VOUCHERS}充值`, 'order')
  arrive()
  visit.msg = '充值成功'
  return {}
})

answer(voucherApi.rechargeLog, ({ page }, { member }) => {
  const bought = ledgerOf(member, 'voucher').filter(({ kind }) => ['recharge', 'comeback'].includes(kind))
  return pageOf(bought.map(entryOf), page)
})
