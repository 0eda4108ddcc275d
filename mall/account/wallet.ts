/*
 * Answers the requests of a member's wallet: totals, statements, gifts to other members and
 * conversions between balance, points and currencies. The statements read the ledger's movements,
 * whose amounts are positive for money coming in and negative for money going out, and turn them
 * into rows for the client. Gifts and conversions go through `give` and `convert`, which check the
 * amount with `checked` before they book anything. `settings` and `currencies` hold the rates that
 * both the forms and the bookings use.
 */
import { userApi } from '../../src/server/user.ts'
import {
  ConversionTarget,
  ExchangeType,
  MoneyDirection,
  PointsLogStatus,
  type OptionConfig,
  BalanceLogType,
  type WithPassword,
} from '../../src/server/wallet.ts'
import { WithdrawalStatus } from '../../src/server/withdrawal.ts'
import { answer, pageOf, refuse, type Visit } from '../answer.ts'
import { DAY, startOfDay, now, timeText } from '../clock.ts'
import {
  type Account,
  checkPaymentPassword,
  transferAmount,
  holding,
  move,
  type Movement,
  movements,
} from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { cents, sum, yuan } from '../money.ts'
import { methodNames, withdrawals } from './withdrawals.ts'

/**
 * Fees are in percent, and the two ratios are points for one unit of balance. The handlers below
 * calculate with the same object that `transferTerms` sends, so a change here reaches the form and
 * the booking together.
 */
const settings: OptionConfig = {
  is_balance_transfer: 1,
  is_score_transfer: 1,
  is_score_balance: 1,
  balance_cash_status: 1,
  forwarding_charge: 1,
  transfer_poundage: 10,
  balance_score_ratio: 100,
  score_balance_ratio: 100,
  pay_password_status: 1,
}

/**
 * A `code` is also the name of the ledger account. `transfer_fee_rate` is in percent, the other
 * two rates are factors: 100 of shopping_gold become 90 of balance. With an
 * `exchange_rate_currency` of 0, balance can't be turned into the currency, since `convert`
 * refuses a result of 0.
 */
const currencies = [
  { code: 'shopping_gold', name: '购物金', balance_rate: 0.9, exchange_rate_currency: 1, transfer_fee_rate: 2 },
  { code: 'red_packet', name: '红包', balance_rate: 1, exchange_rate_currency: 0, transfer_fee_rate: 0 },
]
const findCurrency = (code: string | undefined) =>
  currencies.find(currency => currency.code === code) ?? refuse('货币不存在')

const log = (member: Member, account: Account) => movements(member).filter(entry => entry.account === account)
const sumOf = (entries: Movement[]) => sum(entries, ({ amount }) => amount)
const received = (entries: Movement[]) => entries.filter(({ amount }) => amount > 0)

/** Filters of the balance statement: the ledger's kinds of movements, by the filter's name. */
const filters: Record<string, string[]> = {
  充值: ['recharge'],
  购物: ['order', 'pk'],
  退款: ['refund'],
  提现: ['withdraw'],
  转送: ['transfer', 'fee'],
  兑换: ['convert'],
  奖励: ['gift', 'reward', 'red_packet_grab', 'video', 'rebate'],
}
/** A filter's code is its position, from 1. */
const filterNames = Object.keys(filters)
/**
 * An unknown or missing filter name gives an empty list, not all entries.
 */
const ofKind = (entries: Movement[], filter = '') => entries.filter(({ kind }) => filters[filter]?.includes(kind))

answer(userApi.balanceTotals, ({ code, currency_name }, { member }) => {
  if (code === 'score') return { score: holding(member, 'score'), is_score_transfer: 1, is_score_balance: 1 }
  if (code === 'currency') {
    const { name, balance_rate, transfer_fee_rate } = findCurrency(currency_name)
    const currency_num = yuan(holding(member, currency_name!))
    return {
      name,
      currency_num,
      can_trans_money: currency_num,
      balance_rate,
      transfer_fee_rate,
      is_transfer: 1,
      enable_balance: ConversionTarget.balance,
    }
  }
  const entries = log(member, 'balance')
  // A refused withdrawal comes back as a positive `withdraw` entry. It is therefore left out of
  // today's income and cancels the withdrawal in `withdraw_num`: -100 and 100 add up to 0.
  // Purchases and withdrawals are negative in the ledger, so their sums change sign for display.
  return {
    now_balance: yuan(holding(member, 'balance')),
    today_income: yuan(sumOf(received(entries.filter(({ at, kind }) => at >= startOfDay() && kind !== 'withdraw')))),
    top_up_num: yuan(sumOf(ofKind(entries, '充值'))),
    use_num: yuan(-sumOf(ofKind(entries, '购物'))),
    withdraw_num: yuan(-sumOf(ofKind(entries, '提现'))),
    balance_charge_status: 1,
    is_balance_transfer: 1,
    is_balance_score: 1,
    is_balance_currency: 1,
  }
})

const directionOf = (amount: number) => (amount > 0 ? MoneyDirection.received : MoneyDirection.spent)

const balanceEntry = ({ id, title, amount, rest, at }: Movement) => ({
  id,
  desc: title,
  type: directionOf(amount),
  balance_from_type: directionOf(amount),
  money: yuan(Math.abs(amount)),
  balance: yuan(rest),
  created_at: timeText(at),
})

answer(userApi.balance, ({ page, limit, search_date, search_type }, { member }) => {
  // Only year and month count: 2025-03-15 selects the entries of 2025-03.
  const entries = log(member, 'balance').filter(
    ({ at }) => !search_date || timeText(at).startsWith(search_date.slice(0, 7)),
  )
  // `search_type` 0 or none shows everything; 2 stands for the second filter name, 购物. A number
  // beyond the list finds no name and gives an empty page.
  return pageOf(
    (Number(search_type) ? ofKind(entries, filterNames[Number(search_type) - 1]) : entries).map(balanceEntry),
    page,
    limit,
  )
})

answer(userApi.balanceTypes, () => ({
  list: Object.fromEntries(filterNames.map((name, index) => [String(index + 1), name])),
}))

answer(userApi.balanceLogTotal, ({ date }, { member }) => {
  // The date may come as 2025/03, while the ledger's time texts use a hyphen.
  const entries = log(member, 'balance').filter(({ at }) => timeText(at).startsWith(date.slice(0, 7).replace('/', '-')))
  const add = sumOf(received(entries))
  // The sum of all entries is income minus spending, so the difference is the spending: 50 and -20
  // give `add` 50 and `sub` 50 - 30 = 20.
  return { add: yuan(add), sub: yuan(add - sumOf(entries)) }
})

const statusTexts = {
  [WithdrawalStatus.pending]: '待审核',
  [WithdrawalStatus.approved]: '待打款',
  [WithdrawalStatus.paid]: '已打款',
  [WithdrawalStatus.refused]: '已驳回',
}

answer(userApi.balanceLog, ({ type, page }, { member }) => {
  if (String(type) !== BalanceLogType.withdrawals)
    return pageOf(
      ofKind(log(member, 'balance'), String(type) === BalanceLogType.purchases ? '购物' : '充值').map(balanceEntry),
      page,
    )
  const fromBalance = withdrawals(member).filter(({ account }) => account === 'balance')
  const rows = fromBalance.map(({ id, at, price, status, type: method, reject_content }) => ({
    id,
    type_text: methodNames[method],
    price,
    created_at: timeText(at),
    status,
    status_text: statusTexts[status],
    reject_content,
  }))
  // These rows have other fields than balance entries; the cast lets one handler return both
  // shapes.
  return pageOf(rows, page) as never
})

/** Rewards become valid after this time. */
const WAITING = 7 * DAY
/** Points expire after this time. */
const VALID = 365 * DAY

answer(userApi.pointsLog, ({ page, limit }, { member }) => {
  const entries = log(member, 'score')
  const waits = ({ kind, at }: Movement) => kind === 'reward' && at + WAITING > now()
  const total_score = holding(member, 'score')
  // Waiting rewards may have been spent already. With 30 points left and 50 from recent rewards,
  // 30 are waiting and 0 are valid, not -20.
  const wait_score = Math.min(total_score, sumOf(entries.filter(waits)))
  const rows = entries.map(entry => ({
    id: entry.id,
    desc: entry.title,
    created_at: timeText(entry.at),
    type: directionOf(entry.amount),
    score: Math.abs(entry.amount),
    current_score: entry.rest,
    expire_date: entry.amount > 0 ? timeText(entry.at + (waits(entry) ? WAITING : VALID)) : '',
    status: waits(entry) ? PointsLogStatus.pending : PointsLogStatus.valid,
  }))
  return {
    ...pageOf(rows, page, limit),
    info: {
      total_score,
      wait_score,
      valid_score: cents(total_score - wait_score) / 100,
      invalid_score: -sumOf(entries.filter(({ kind }) => kind === 'expired')),
    },
  }
})

answer(userApi.currencyLog, ({ code, page }, { member }) =>
  pageOf(
    log(member, findCurrency(code).code).map(({ id, title, amount, at }) => ({
      id,
      desc: title,
      created_at: timeText(at),
      money: yuan(amount),
    })),
    page,
  ),
)

answer(userApi.transferTerms, () => settings)
answer(userApi.exchangeableCurrencies, () =>
  currencies.map(currency => ({ ...currency, enable_currency: currency.exchange_rate_currency ? 1 : 0 })),
)

/** Returns the amount if the member has that much. With `guard` it also checks the payment password. */
function checked(member: Member, account: Account, text: string, guard: WithPassword | undefined) {
  const amount = Number(text)
  // The pattern rules out signs, exponents and a third decimal; `!amount` rules out 0 and 0.00.
  if (!/^\d+(\.\d{1,2})?$/.test(text) || !amount) refuse('请输入正确的数量')
  if (holding(member, account) < amount) refuse('可用数量不足')
  if (guard) checkPaymentPassword(member, guard.transaction_password)
  return amount
}

/** Moves an amount to another member. The fee, `rate` percent, stays with the mall. */
export function give(
  visit: Visit,
  account: Account,
  text: string,
  to: number | string,
  rate: number,
  guard?: WithPassword,
) {
  const { member } = visit
  const receiver = memberById(to)
  if (receiver === member) refuse('不能转送给自己')
  const amount = checked(member, account, text, guard)
  // The fee comes out of the amount, not on top: at 10 percent, giving 50 books 45 to the receiver
  // and a fee of 5, so the giver loses 50 in total. That is why `checked` compares only the amount
  // with the holding.
  const fee = cents((amount * rate) / 100) / 100
  const given: [Member, string] = [member, `转送给${receiver.nickname}`]
  transferAmount(account, amount - fee, given, [receiver, `${member.nickname}转送`], 'transfer')
  if (fee) move(member, account, -fee, '转送手续费', 'fee')
  visit.msg = '转送成功'
  return null
}

/** `rate`: units of `into` for one unit of `from`. */
export function convert(visit: Visit, from: Account, into: Account, text: string, rate: number, guard?: WithPassword) {
  const { member } = visit
  const amount = checked(member, from, text, guard)
  const result = cents(amount * rate) / 100
  // Has to come before the first `move`, or the member would pay and receive nothing. It also
  // stops conversions at a rate of 0.
  if (!result) refuse('兑换数量太少')
  move(member, from, -amount, '兑换转出', 'convert')
  move(member, into, result, '兑换转入', 'convert')
  visit.msg = '兑换成功'
  return null
}

answer(userApi.giveBalance, (ask, visit) =>
  give(visit, 'balance', ask.balance, ask.user_id, Number(settings.forwarding_charge), ask),
)
answer(userApi.givePoints, (ask, visit) =>
  give(visit, 'score', ask.score, ask.user_id, Number(settings.transfer_poundage), ask),
)
answer(userApi.giveCurrency, (ask, visit) => {
  const { code, transfer_fee_rate } = findCurrency(ask.code)
  return give(visit, code, ask.balance, ask.user_id, transfer_fee_rate, ask)
})
answer(userApi.balanceToPoints, (ask, visit) =>
  convert(visit, 'balance', 'score', ask.balance, Number(settings.balance_score_ratio), ask),
)
// The ratio is points per unit of balance, hence the inverse: 250 points give 2.5.
answer(userApi.pointsToBalance, (ask, visit) =>
  convert(visit, 'score', 'balance', ask.score, 1 / Number(settings.score_balance_ratio), ask),
)
answer(userApi.exchangeCurrency, (ask, visit) => {
  const { code, balance_rate, exchange_rate_currency } = findCurrency(ask.code)
  if (ask.exchange_type === ExchangeType.balanceToCurrency)
    return convert(visit, 'balance', code, ask.balance, exchange_rate_currency, ask)
  // Both targets use `balance_rate`, so 100 of shopping_gold give 90 of balance or 90 points. An
  // exchange type other than the two named here goes to points.
  return convert(
    visit,
    code,
    ask.exchange_type === ExchangeType.currencyToBalance ? 'balance' : 'score',
    ask.balance,
    balance_rate,
    ask,
  )
})
