import { voucherApi, VoucherApplicationStatus, type VoucherEntry } from '../../src/server/voucher.ts'
import { MoneyDirection } from '../../src/server/wallet.ts'
import { answer, pageOf, refuse, pageWithoutCount } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { DAY, dayText, now, openedAt, timeText } from '../clock.ts'
import { type Account, holding, addPastMovements, type Movement, movements, type Past } from '../ledger.ts'
import { type Member, initialMembers } from '../members.ts'
import { merchants } from '../merchants.ts'
import { sum, yuan } from '../money.ts'
import { customersOf } from '../referrals.ts'

export const VOUCHERS = '消费保'

/** A shop's vouchers are kept with its owner, under account names of their own. */
export const accountOf = (kind: string, { account_type }: { account_type?: unknown }): Account =>
  Number(account_type) === 1 ? `shop_${kind}` : kind

/** The first clerk is the owner. */
export const hasShop = (member: Member) => merchants.some(({ clerks }) => clerks[0] === member.id)

const applications = applicationList<null>()

const { approved, none } = VoucherApplicationStatus
const stateOf = (member: Member) =>
  initialMembers.includes(member) ? approved : (applications.last(member)?.state ?? none)

export const hasVouchers = (member: Member) => stateOf(member) === approved

answer(voucherApi.application, (_, { member }) => ({ status: stateOf(member), diy_name: VOUCHERS }))

answer(voucherApi.apply, (_, visit) => {
  if (stateOf(visit.member) !== none) refuse('您已提交过申请')
  applications.send(visit.member, null)
  visit.msg = '申请已提交，请等待审核'
  return null
})

/** Refuses members without a voucher account. */
export function checkAccount(member: Member, { account_type }: { account_type?: unknown }) {
  const isShops = Number(account_type) === 1
  const isOpen = isShops ? hasShop(member) : hasVouchers(member)
  // The client puts its own text before the name. A shop's account can't be applied for, so it has none.
  if (!isOpen) refuse(`您还没有${VOUCHERS}`, 1, { status: none, diy_name: isShops ? '' : VOUCHERS })
}

/** Movements before today: many for the first member and their shop, a few for others. */
addPastMovements(member => {
  const isFirst = member.id === 1
  const past: Past[] = isFirst ? [] : [[40, 'voucher', 120, '购物赠送', 'reward']]
  const days = isFirst ? [92, 71, 54, 38, 26, 17, 9, 5, 1] : [30, 1]
  for (const ago of days) {
    past.push(
      [ago, 'bean', 1.5 + (ago % 4), '豆值收益', 'yield'],
      [ago, 'score', 2 + (ago % 3), '豆值积分奖励', 'bean'],
    )
    past.push([ago, 'welfare_bean', 0.8 + (ago % 3), '每日福利豆', 'yield'])
    if (isFirst) past.push([ago, 'allowance', 20 + (ago % 4) * 5, '推广计入额度', 'living'])
  }
  for (const [at, { nickname, joinedAt }] of customersOf(member).entries())
    for (const ago of days.filter(ago => openedAt - (ago + at) * DAY > joinedAt))
      past.push([ago + at, 'living_voucher', 12 + (ago % 7), '推广员生活赠券', 'living', nickname])
  if (hasShop(member))
    for (const ago of days) {
      past.push([ago, 'shop_turnover', 680 + (ago % 9) * 40, '店铺营业额', 'order'])
      past.push([ago, 'shop_voucher', 36 + (ago % 5) * 4, '店铺收益', 'reward'])
      past.push([ago, 'shop_allowance', 300 + (ago % 6) * 50, '营业额计入额度', 'allowance'])
      past.push([ago, 'shop_bean', 2 + (ago % 4), '豆值收益', 'yield'])
      past.push([ago, 'score', 1 + (ago % 2), '店铺豆值积分奖励', 'shop_bean'])
      past.push([ago, 'shop_welfare_bean', 1 + (ago % 3), '每日福利豆', 'yield'])
    }
  return past
})

const sources: Record<string, string> = {
  recharge: '充值',
  comeback: '复购',
  order: '购物',
  refund: '退款',
  reward: '购物赠送',
  gift: '订单赠送',
  transfer: '会员转赠',
  fee: '手续费',
  pay: '付款',
  withdraw: '转出',
  withdraw_fee: '营业额',
  withdraw_in: '转入',
  yield: '每日收益',
  living: '推广',
  allowance: '营业额',
}

export const entryOf = ({ title, kind, amount, at }: Movement): VoucherEntry => ({
  created_at: timeText(at),
  desc: title,
  from_type_name: sources[kind] ?? '其他',
  type: amount > 0 ? MoneyDirection.received : MoneyDirection.spent,
  money: yuan(Math.abs(amount)),
})

export const ledgerOf = (member: Member, ...accounts: Account[]) =>
  movements(member).filter(({ account }) => accounts.includes(account))

export const sumOf = (entries: Movement[]) => sum(entries, ({ amount }) => amount)
export const received = (entries: Movement[]) => entries.filter(({ amount }) => amount > 0)

/** Yesterday's income. */
export const ofYesterday = (entries: Movement[]) =>
  sumOf(received(entries).filter(({ at }) => dayText(at) === dayText(now() - DAY)))

/** The accounts that the log shows, by its `type`. */
const KINDS = ['voucher', 'bean', 'welfare_bean']

answer(voucherApi.log, ({ page, limit, type, ...of }, { member }) => {
  checkAccount(member, of)
  const kinds = Number(type) < 0 ? KINDS : [KINDS[Number(type)]!]
  return pageWithoutCount(ledgerOf(member, ...kinds.map(kind => accountOf(kind, of))).map(entryOf), page, limit)
})

answer(voucherApi.allowanceLog, ({ page, ...of }, { member }) =>
  pageOf(ledgerOf(member, accountOf('allowance', of)).map(entryOf), page),
)

const inMonth = (month: string) => (entry: Movement) => timeText(entry.at).startsWith(month)

answer(voucherApi.basicSalaries, ({ page, created_at }, { member }) => {
  const all = ledgerOf(member, 'living_voucher').filter(inMonth(created_at))
  const rows = all.map(entry => ({ ...entryOf(entry), desc: `${entry.source} 推广收益` }))
  return { ...pageOf(rows, page), total_money: yuan(sumOf(all)) }
})

answer(voucherApi.transferLog, ({ page, created_at }, { member }) => {
  const all = ledgerOf(member, 'voucher', 'bean').filter(({ kind }) => ['transfer', 'fee'].includes(kind))
  return pageOf(all.filter(inMonth(created_at)).map(entryOf), page)
})

/** The bean figures of an account. */
export function yieldsOf(member: Member, of: { account_type?: unknown }) {
  const [beans, welfare] = ['bean', 'welfare_bean'].map(kind => ledgerOf(member, accountOf(kind, of)))
  const points = movements(member).filter(({ kind, account }) => kind === accountOf('bean', of) && account === 'score')
  return {
    capital_info: {
      yesterday_income: ofYesterday(beans!),
      total_income: sumOf(beans!),
      scale: 0.5,
      yesterday_score_income: ofYesterday(points),
      total_score: sumOf(points),
      score_scale: 0.2,
    },
    consumption_info: { yesterday_income: ofYesterday(welfare!), total_income: sumOf(welfare!) },
  }
}

/** The part of a shop's turnover that can be withdrawn. */
export const cashableTurnover = (member: Member) =>
  Math.min(holding(member, 'shop_turnover'), holding(member, 'shop_allowance'))
