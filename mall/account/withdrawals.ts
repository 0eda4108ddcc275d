import { userApi } from '../../src/server/user.ts'
import type { Payout, PayoutType, Withdrawal } from '../../src/server/wallet.ts'
import { type CashRecord, type CashSetting, type CashType, WithdrawalStatus } from '../../src/server/withdrawal.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { type Account, checkPaymentPassword, hasPaymentPassword, holding, move, movements, nameOf } from '../ledger.ts'
import type { Member } from '../members.ts'
import type { Seller } from '../merchants.ts'
import { yuan } from '../money.ts'

interface KeptWithdrawal extends Withdrawal, CashRecord {
  status: (typeof WithdrawalStatus)[keyof typeof WithdrawalStatus]
  account: Account
  /** Unix time in seconds. */
  at: number
  reject_content: string
  /** Runs after a refusal, when the money has been returned. */
  undo?: () => void
}

/** The fee of a withdrawal, and the amount paid out. `rate` is in percent. */
function shares(amount: number, rate = 0) {
  // `toFixed` rounds like the client's forms, which show the same fee.
  const service_charge = ((amount * rate) / 100).toFixed(2)
  return { service_charge, fact_price: yuan(amount - Number(service_charge)) }
}

/** Newest first. Withdrawals of the demo data have been paid. */
export const withdrawals = perMember<KeptWithdrawal[], Member | Seller>(owner =>
  movements(owner)
    .filter(({ kind }) => kind === 'withdraw')
    .map(({ account, amount, at }, index, { length }) => ({
      id: length - index,
      account,
      at,
      price: yuan(-amount),
      ...shares(-amount),
      status: WithdrawalStatus.paid,
      type: index === length - 1 ? 'bank' : 'wechat',
      extra: JSON.stringify({ name: nameOf(owner) }),
      username: nameOf(owner),
      reject_content: '',
    })),
)

/** Pays withdrawals. If the payee doesn't exist, the money goes back to the account. */
const payments = applicationList<KeptWithdrawal, Member | Seller>({
  fault({ form: { type, extra } }) {
    const { mobile } = JSON.parse(extra) as Partial<Payout>
    return (
      type === 'alipay' && !/^1\d{10}$|^\S+@\S+$/.test(String(mobile)) && `没有支付宝账号“${mobile}”，请核对后重新提现`
    )
  },
  accept: ({ form }) => void (form.status = WithdrawalStatus.paid),
  decline({ by, form, reason }) {
    move(by, form.account, Number(form.price), `提现退回：${reason}`, 'withdraw')
    form.undo?.()
    Object.assign(form, { status: WithdrawalStatus.refused, reject_content: reason })
  },
})

/** The names of the ways to be paid out. */
export const methodNames: Record<PayoutType, string> = {
  auto: '自动打款',
  wechat: '微信',
  alipay: '支付宝',
  bank: '银行卡',
  balance: '余额',
  joinpay: '银行卡',
  score: '积分宝',
  balance_protect: '储值宝',
}
/** Withdrawals to another account at the mall are paid at once. */
const WITHIN_MALL: readonly PayoutType[] = ['balance', 'balance_protect']

interface Terms {
  /** The ways to be paid out, by default with the name from `methodNames`. `case_service_fee` replaces `rate`. */
  ways: (Omit<CashType, 'name'> & { name?: string })[]
  /** In percent. */
  rate?: number
  /** The smallest amount that may be withdrawn. */
  least?: number
  /** The amount that may be withdrawn. Default: all that the account holds. */
  free?: number
}

/** The terms of withdrawals from an account. Forms show them, `payOut` enforces them. */
export const termsOf = (
  owner: Member | Seller,
  account: Account,
  { ways, rate = 0, least = 10, free = holding(owner, account) }: Terms,
): CashSetting => ({
  setting: {
    cash_type: ways.map(({ type }) => type),
    cash_type_name: ways.map(way => ({ name: methodNames[way.type], ...way })),
    pay_password_status: 1,
    min_money: least,
    cash_service_fee: rate,
  },
  user_info: { income: yuan(free), is_transaction_password: Number(hasPaymentPassword(owner)), need_real_auth: 0 },
})

/** Withdraws money from a member's or seller's account. `withdrawals` lists it. */
export function payOut(
  owner: Member | Seller,
  account: Account,
  payout: Payout,
  { setting, user_info }: CashSetting,
): KeptWithdrawal {
  const { price, type, transaction_password, ...payee } = payout
  const amount = Number(price)
  const earlier = withdrawals(owner)
  if (!/^\d+(\.\d{1,2})?$/.test(String(price)) || !amount) refuse('请输入正确的提现金额')
  if (amount < Number(setting.min_money)) refuse(`最少提现${setting.min_money}元`)
  const way = setting.cash_type_name.find(offered => offered.type === type) ?? refuse('请选择提现方式')
  if (amount > Number(user_info.income)) refuse('您的可提现金额不足以提现')
  checkPaymentPassword(owner, transaction_password)
  const { at } = move(owner, account, -amount, '提现', 'withdraw')
  const amounts = shares(amount, Number(way.case_service_fee ?? setting.cash_service_fee))
  const isPaid = WITHIN_MALL.includes(type)
  if (isPaid) move(owner, type, Number(amounts.fact_price), `提现到${methodNames[type]}`, 'withdraw_in')
  const username = payee.name || nameOf(owner)
  const withdrawal: KeptWithdrawal = {
    id: earlier.length + 1,
    account,
    at,
    price: yuan(amount),
    ...amounts,
    status: isPaid ? WithdrawalStatus.paid : WithdrawalStatus.pending,
    type,
    extra: JSON.stringify({ ...payee, name: username }),
    username,
    reject_content: '',
  }
  earlier.unshift(withdrawal)
  if (!isPaid) payments.send(owner, withdrawal)
  return withdrawal
}

/** The mall's message after a withdrawal was submitted. */
export const wordsFor = ({ status, type }: KeptWithdrawal) =>
  status === WithdrawalStatus.paid ? `已转入${methodNames[type]}` : '提交成功，请等待审核'

answer(userApi.withdrawal, ({ cash_id }, { member }) => {
  const info = withdrawals(member).find(({ id }) => id === Number(cash_id)) ?? refuse('提现记录不存在')
  return { info }
})
