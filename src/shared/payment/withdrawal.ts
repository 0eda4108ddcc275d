import type { CashSetting, CashType } from '@/server/withdrawal'
import type { Amount } from '@/server/endpoint'
import type { Payout, PayoutType } from '@/server/wallet'
import type { BankCard } from '@/server/payment'
import { hasCardPages, payPicture } from './pay-types'
import { must } from '@/shared/requests/use-action'
import { told } from '@/shared/texts/told'
import type { PagePath } from '@/shell/page-path'
import type { PasswordState } from './pay-password'

/** What the payee of a way is known by: the payout's fields, and the member's own name. */
export type PayeeField = Exclude<keyof Payout, 'price' | 'type' | 'transaction_password'> | 'user_name'

/** The name stands there only once it was asked for. */
export type Payee = Record<Exclude<PayeeField, 'user_name'>, string> & { user_name?: string }

export const emptyPayee = (): Payee => ({
  name: '',
  mobile: '',
  bank_name: '',
  bank_account: '',
  bank_account_type: '',
  content: '',
  wechat_qrcode: '',
})

interface Field {
  key: PayeeField
  kind?: 'picture' | 'account-type'
  hint: string
  /** Said when it is missing; without one it may be. */
  missing?: string
}

/** The ways to be paid out that the client knows. `picture` is a name for `payPicture`. A chosen card fills the same fields. */
const known: Record<PayoutType, { picture: string; fields?: readonly Field[] }> = {
  auto: {
    picture: 'joinpay_fast',
    fields: [{ key: 'user_name', hint: '点我输入用户姓名', missing: '请输入您的用户姓名' }],
  },
  wechat: {
    picture: 'wechat',
    fields: [
      { key: 'wechat_qrcode', kind: 'picture', hint: '添加收款码', missing: '请上传您的微信收款码' },
      { key: 'content', hint: '备注(选填)' },
    ],
  },
  alipay: {
    picture: 'alipay',
    fields: [
      { key: 'name', hint: '点我输入支付宝真实姓名', missing: '请输入您的支付宝用户名' },
      { key: 'mobile', hint: '点我输入支付宝账号', missing: '请输入您的支付宝账号' },
    ],
  },
  bank: {
    picture: 'joinpay_fast',
    fields: [
      { key: 'name', hint: '开户名', missing: '请输入您的银行卡开户名' },
      { key: 'bank_name', hint: '开户行名称', missing: '请输入您的开户行名称' },
      { key: 'bank_account', hint: '银行卡卡号', missing: '请确认您的银行卡卡号输入正确' },
    ],
  },
  joinpay: {
    picture: 'joinpay_fast',
    fields: [
      { key: 'bank_account_type', kind: 'account-type', hint: '账户类型', missing: '请选择账户类型' },
      { key: 'name', hint: '开户名', missing: '请输入您的银行卡开户名' },
      { key: 'bank_account', hint: '银行卡卡号', missing: '请确认您的银行卡卡号输入正确' },
    ],
  },
  balance: { picture: 'balance' },
  score: { picture: 'balance' },
  balance_protect: { picture: 'balance_protect' },
}

export interface PayoutWay {
  type: PayoutType
  name: string
  icon: string
  /** In percent. */
  rate: number | undefined
  fields: readonly Field[]
  /** Up to this amount nothing is asked. */
  freeUpTo?: number
  account?: CashType['account']
  /** To choose from, with the page for one more; without them a card is typed in. */
  cards?: BankCard[]
  addCard?: PagePath
  /** What the mall says of its fees. */
  notes: { title: string; lines: string[] }[]
}

export interface WithdrawalTerms {
  available: string
  figures: { name: string; value: string }[]
  /** Said when there is less than is wanted. */
  short: string
  least: number
  /** Kept of every withdrawal. */
  fixed: number
  ways: PayoutWay[]
  first?: string
  /** After an accepted payout the first way counts again; else none does. */
  firstAgain?: boolean
  password: PasswordState
  wantsRealName: boolean
  notice?: CashSetting['notice']
  hidesCost: boolean
  shareFirst: boolean
}

export interface TermsDifference {
  /** Pages on which the member adds a card; without one, cards are typed in. */
  addCard?: Partial<Record<PayoutType, PagePath>>
  /** The mall tells its rate, but not what that makes of an amount. */
  hidesCost?: boolean
  firstAgain?: boolean
  /** Above 2000 an automatic payout wants the member's name. */
  named?: boolean
  /** Stands over the rate. */
  costTitle?: string
  /** This mall divides the rate by 100 before it multiplies: of some amounts that makes another cent. */
  shareFirst?: boolean
}

/** The mall's terms, in finished words; unknown ways are left out. */
export function readTerms({ setting, user_info, notice }: CashSetting, own: TermsDifference = {}): WithdrawalTerms {
  must(setting?.cash_type_name?.length && user_info, '暂时不能提现')
  const {
    cash_service_fee,
    deduct_amount,
    deduct_text = '',
    unit = '',
    withdrawal_rule,
    arrival_instructions,
  } = setting
  const notesOf = (rate?: Amount) => {
    const lines = [
      told`${withdrawal_rule || '手续费费率'} ${rate && Number(rate)}%`,
      told`到账说明：${arrival_instructions}`,
    ].filter(Boolean)
    return [
      ...(Number(rate) || arrival_instructions ? [{ title: own.costTitle ?? '费用说明', lines }] : []),
      ...(Number(deduct_amount)
        ? [{ title: '固定金额扣除说明', lines: [`${deduct_amount}${told`(${unit})`}`, deduct_text] }]
        : []),
    ]
  }
  const { income = 0 } = user_info
  return {
    available: String(income),
    figures: [{ name: '可提现金额', value: `${income}元` }],
    short: '您的可提现金额不足以提现',
    least: Number(setting.min_money) || 0,
    fixed: Number(deduct_amount) || 0,
    ways: (setting.cash_type_name || [])
      .filter(({ type }) => type in known)
      .map(({ type, name, account, bank_card_list = [], case_service_fee = cash_service_fee }) => ({
        type,
        name,
        icon: payPicture(known[type].picture),
        account,
        rate: case_service_fee === undefined ? undefined : Number(case_service_fee),
        notes: notesOf(case_service_fee),
        fields: type === 'auto' && !own.named ? [] : (known[type].fields ?? []),
        freeUpTo: type === 'auto' ? 2000 : undefined,
        // Where no card can be added, it is typed in.
        ...(hasCardPages.value && own.addCard?.[type] && { cards: bank_card_list, addCard: own.addCard[type] }),
      })),
    first: setting.cash_type?.[0],
    firstAgain: own.firstAgain,
    password: { status: setting.pay_password_status, isSet: user_info.is_transaction_password, pageSource: 4 },
    wantsRealName: user_info.need_real_auth === 1,
    notice,
    hidesCost: own.hidesCost ?? false,
    shareFirst: own.shareFirst ?? false,
  }
}

/** The fee of an amount, and what arrives; below nothing the fee is larger than the amount. */
export function feeOf(amount: string, rate = 0, { fixed = 0, shareFirst = false }: Partial<WithdrawalTerms> = {}) {
  if (!amount) return { fee: '0', rest: '0' }
  const cost = shareFirst ? Number(amount) * (rate / 100) : (Number(amount) * rate) / 100
  // As exact as the mall: many halves of a cent lie just below.
  const fee = (cost + fixed).toFixed(2)
  return { fee, rest: (Number(amount) - Number(fee)).toFixed(2) }
}

/** 12 or 16 to 19 digits; the first is none. */
const isCardNumber = (text: string) => /^[1-9](\d{11}|\d{15,18})$/.test(text)

/** Ends an action at the first thing that a way still needs to know of its payee. */
export function checkPayee({ fields, freeUpTo = 0 }: PayoutWay, payee: Payee, amount: string) {
  if (Number(amount) <= freeUpTo) return
  for (const { key, missing } of fields) {
    const text = payee[key]?.trim() ?? ''
    must(!missing || (key === 'bank_account' ? isCardNumber(text) : text), missing ?? '')
  }
}

/** A number that was pasted may bring blanks along. */
export const trimmed = (payee: Payee) =>
  Object.fromEntries(Object.entries(payee).map(([field, text]) => [field, text?.trim()])) as Payee
