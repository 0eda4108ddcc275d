import { bank } from '@/server/bank'
import { consumer } from '@/server/consumer'
import type { PayType } from '@/server/payment'
import { userqrcode } from '@/server/userqrcode'
import { words } from '@/session/mall-config'
import { userInfo } from '@/session/member'
import { setUserInfo } from '@/session/profile'
import { get } from '@/session/request'
import { keepReferrer } from '@/shared/goods/use-goods-entry'
import { type PayCard, payCard, payOptions } from '@/shared/payment/pay-types'
import type { Proof } from '@/shared/requests/use-deal'
import type { AmountPayment } from './AmountCashier.vue'

const proofs: Record<string, Proof | undefined> = {
  balance_protect: { name: '账户明细', page: 'protect/balance_royal/index' },
  consumption_protect: { name: '账户明细', page: 'protect/consumer/index' },
}
const statement = (type = ''): Proof =>
  proofs[type] ?? { name: `${words.balance}明细`, page: 'pages/user/balance/list' }

/** The cards that the payment provider knows. */
async function providersCards(): Promise<PayCard[]> {
  const { list } = await get(bank.bank_user_card_list, { page: 1, page_size: 20 })
  return list.map(card => ({ ...payCard(card), signed: String(card.is_sign) !== '0', signable: true }))
}

const toPerson = {
  button: '确认转账',
  pay: (ask, settle, { id = '' }) => settle(userqrcode.cashier_dopay, { ...ask, id }),
  done: '付款成功',
  proof: statement,
} satisfies Partial<AmountPayment>

/** Pays whoever has shown their code. */
export const byCode: AmountPayment = {
  ...toPerson,
  async load({ id = '', pid }) {
    keepReferrer(pid, undefined)
    const terms = await get(consumer.support_pay_types, { id })
    const types = terms.supportPayTypes
    const names: Partial<Record<PayType, string>> = {
      balance_protect: `${terms.balance_proctect_name}支付`,
      consumption_protect: `${terms.consumption_protect_name}支付`,
    }
    const cards = types.includes('bank') ? await providersCards() : []
    return {
      payee: terms.user,
      options: payOptions(types, names, cards).map(option => (option.type === 'bank' ? { ...option, cards } : option)),
      password: { status: terms.pay_password_status, isSet: terms.is_pay_password },
    }
  },
}

/** Pays a person from the balance; the mall decides how much goes without a password. */
export const fromBalance: AmountPayment = {
  ...toPerson,
  async load({ id = '' }) {
    const { user, supportPayTypes } = await get(userqrcode.cashier_topay, { id })
    return { payee: user, options: payOptions(supportPayTypes.filter(type => type === 'balance')) }
  },
}

/** Money comes into the protected balance. */
export const transferIn: AmountPayment = {
  title: ({ title = '' }) => `${title}转入`,
  button: '确认转入',
  async load() {
    const [{ pay_info, config }] = await Promise.all([get(consumer.balance_account_settin), setUserInfo()])
    const names = Object.fromEntries(pay_info.map(({ type, name }) => [type, name]))
    const cards = pay_info.find(({ type }) => type === 'joinpay_fast')?.bank_card_list ?? []
    return {
      options: payOptions(
        pay_info.map(({ type }) => type),
        names,
        cards.map(({ card_id, ...card }) => ({ ...card, id: card_id, signed: true })),
      ),
      password: { status: config.pay_password_status, isSet: config.is_transaction_password },
      all: userInfo.value?.balance,
      limits: config.recharge_limit_desc,
    }
  },
  pay: (ask, settle) => settle(consumer.balance_recharge, { ...ask, union_id: 0, from: 2 }),
  done: '转入成功',
  buyType: 'recharge',
  proof: () => ({ name: '账户明细', page: 'protect/balance_royal/index' }),
}
