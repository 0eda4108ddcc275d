import { payeeCodeApi } from '@/server/payee-code'
import type { PayType } from '@/server/payment'
import { quickPayApi } from '@/server/quick-pay'
import { type PayInWay, voucherApi } from '@/server/voucher'
import { words } from '@/session/mall-config'
import { userInfo } from '@/session/member'
import { refreshProfile } from '@/session/profile'
import { askMall } from '@/session/request'
import { keepReferrer } from '@/shared/goods/referrer'
import { payCard, type PayOption, payOptions, signedCards } from '@/shared/payment/pay-types'
import { must } from '@/shared/requests/use-action'
import type { Proof } from '@/shared/requests/use-deal'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { AmountPayment } from './AmountCashier.vue'

function statement(type?: string): Proof {
  if (type === 'balance') return { name: `${words.balance}明细`, page: 'pages/user/balance/list' }
  if (type === 'balance_protect') return { name: '账户明细', page: 'protect/balance_royal/index' }
  if (type === 'consumption_protect') return { name: '账户明细', page: 'protect/consumer/index' }
  // Card payments to other members appear in no ledger of the mall.
  return { name: '银行的扣款记录', page: 'pages/user/index', showsNoResult: true }
}

/** Adds the member's cards to ways that need one and come without a list. */
async function withCards(options: PayOption[]): Promise<PayOption[]> {
  const lacksCards = ({ type, cards }: PayOption) => type === 'bank' || cards?.length === 0
  if (!options.some(lacksCards)) return options
  // Without cards, the other ways still work.
  const reply = await askMall(quickPayApi.cards, { page: 1, page_size: 20 }).catch(() => undefined)
  const cards = (reply?.list ?? []).map(card => ({
    ...payCard(card),
    signed: String(card.is_sign) !== '0',
    signable: true,
  }))
  return options.map(option => (lacksCards(option) ? { ...option, cards } : option))
}

/** Without a payee the page would look like a payment into the member's own account. */
const NO_PAYEE = '没有找到收款人'

const toPerson = {
  button: '确认转账',
  pay: (ask, settle, { id = '' }) => settle(payeeCodeApi.pay, { ...ask, id }),
  done: '付款成功',
  proof: statement,
} satisfies Partial<AmountPayment>

/** Pays the member whose code was scanned. */
export const byCode: AmountPayment = {
  ...toPerson,
  startsWithoutWay: true,
  async load({ id = '', pid }) {
    keepReferrer(pid)
    const terms = await askMall(voucherApi.payeeTerms, { id })
    must(terms.user, NO_PAYEE)
    const names: Partial<Record<PayType, string>> = {
      balance_protect: unlessMissing`${terms.balance_proctect_name}支付`,
      consumption_protect: unlessMissing`${terms.consumption_protect_name}支付`,
      joinpay_wechat: '微信-汇聚支付',
      // Without this name, "joinpay_fast" and "bank" would both be called 银行卡支付.
      joinpay_fast: '银行卡快捷支付',
    }
    return {
      payee: terms.user,
      options: await withCards(payOptions(terms.supportPayTypes, names)),
      password: { status: terms.pay_password_status, isSet: terms.is_pay_password },
    }
  },
}

/** Pays another member from the balance, without a password: the mall refuses amounts that need one. */
export const fromBalance: AmountPayment = {
  ...toPerson,
  remarks: true,
  async load({ id = '' }) {
    const { user, supportPayTypes } = await askMall(payeeCodeApi.toPay, { id })
    must(user, NO_PAYEE)
    return { payee: user, options: payOptions(supportPayTypes?.filter(type => type === 'balance')) }
  },
}

/** An account can't pay into itself, and nobody takes cash here. */
const isPayIn = ({ type }: PayInWay) => type !== 'balance_protect' && type !== 'cash'

/** Moves money into the protected balance. */
export const transferIn: AmountPayment = {
  title: ({ title = '' }) => `${title}转入`,
  button: '确认转入',
  async load() {
    const [{ pay_info = [], config }] = await Promise.all([
      askMall(voucherApi.protectedBalanceSettings),
      refreshProfile(),
    ])
    const names = Object.fromEntries(pay_info.map(({ type, name }) => [type, name]))
    const cards = pay_info.find(({ type }) => type === 'joinpay_fast')?.bank_card_list ?? []
    const options = payOptions(
      pay_info.filter(isPayIn).map(({ type }) => type),
      names,
      signedCards(cards),
    )
    return {
      options: await withCards(options),
      password: { status: config?.pay_password_status, isSet: config?.is_transaction_password },
      most: userInfo.value?.balance,
      limits: config?.recharge_limit_desc,
    }
  },
  // `union_id` 0 stands for a recharge, `from` 2 for the protected balance.
  pay: (ask, settle) => settle(voucherApi.rechargeProtectedBalance, { ...ask, union_id: 0, from: 2 }),
  done: '转入成功',
  paidFor: 'recharge',
  proof: () => ({ name: '账户明细', page: 'protect/balance_royal/index' }),
}
