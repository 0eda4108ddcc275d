import type { Amount } from '@/server/endpoint'
import type { BankCard } from '@/server/payment'
import type { Payout, PayoutType } from '@/server/wallet'
import type { CashSetting, CashType } from '@/server/withdrawal'
import { must } from '@/shared/requests/use-action'
import { inMallsWords } from '@/shared/texts/in-malls-words'
import { cents } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { PagePath } from '@/shell/page-path'
import type { PasswordState } from './pay-password'
import { hasCardPages, payPicture } from './pay-types'

/** A field of the payee: one of the payout's, or the member's own name. */
export type PayeeField = Exclude<keyof Payout, 'price' | 'type' | 'transaction_password'> | 'user_name'

/** `user_name` is set only if the chosen way to be paid out asks for it. */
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
  label?: string
  hint: string
  /** Shown if the field is empty. Without this text, the field is optional. */
  missing?: string
}

/**
 * The ways to be paid out that the client knows. `title` is shown if the mall sends no name, `picture` is the icon's
 * name. The `fields` are filled in by hand, or from a bank card that the member picks.
 */
const knownWays: Record<PayoutType, { title: string; picture: string; fields?: readonly Field[] }> = {
  auto: {
    title: '微信自动打款',
    picture: 'wechat',
    fields: [{ key: 'user_name', hint: '点我输入用户姓名', missing: '请输入您的用户姓名' }],
  },
  wechat: {
    title: '微信线下转账',
    picture: 'wechat',
    fields: [
      { key: 'wechat_qrcode', kind: 'picture', hint: '添加收款码', missing: '请上传您的微信收款码' },
      { key: 'content', hint: '备注(选填)' },
    ],
  },
  alipay: {
    title: '支付宝线下转账',
    picture: 'alipay',
    fields: [
      { key: 'name', hint: '点我输入支付宝真实姓名', missing: '请输入您的支付宝用户名' },
      { key: 'mobile', hint: '点我输入支付宝账号', missing: '请输入您的支付宝账号' },
    ],
  },
  bank: {
    title: '银行卡线下转账',
    picture: 'joinpay_fast',
    fields: [
      { key: 'name', hint: '点我输入银行卡开户名', missing: '请输入您的银行卡开户名' },
      { key: 'bank_name', hint: '点我输入开户行名称', missing: '请输入您的开户行名称' },
      { key: 'bank_account', hint: '点我输入银行卡卡号', missing: '请确认您的银行卡卡号输入正确' },
    ],
  },
  joinpay: {
    title: '提现到银行卡-汇聚',
    picture: 'joinpay_fast',
    fields: [
      { key: 'bank_account_type', kind: 'account-type', hint: '账户类型', missing: '请选择账户类型' },
      { key: 'name', label: '持卡人', hint: '请输入持卡人姓名', missing: '请输入您的银行卡开户名' },
      {
        key: 'bank_account',
        label: '银行卡号',
        hint: '请输入对应的银行卡号',
        missing: '请确认您的银行卡卡号输入正确',
      },
    ],
  },
  balance: { title: '余额提现', picture: 'balance' },
  score: { title: '提现到积分宝', picture: 'balance' },
  balance_protect: { title: '提现到储值宝', picture: 'balance_protect' },
}

export interface PayoutWay {
  type: PayoutType
  name: string
  icon: string
  /** In percent. */
  rate: number | undefined
  fields: readonly Field[]
  /** Up to this amount, no fields are shown. */
  noPayeeUpTo?: number
  /** The payee of the last withdrawal. */
  account?: CashType['account']
  /** Cards to choose from. Without them, the fields are typed. */
  cards?: BankCard[]
  addCard?: PagePath
  /** The mall's notes on fees. */
  notes: { title: string; lines: string[] }[]
}

export interface WithdrawalTerms {
  available: string
  /** Vouchers that the member has received. */
  received?: string
  figures: { name: string; value: string }[]
  /** Shown if the amount is larger than the available one. */
  tooMuch: string
  /** The smallest amount. */
  least: Amount
  /** The part of the fee that doesn't depend on the amount. */
  fixedFee: number
  ways: PayoutWay[]
  /** The notes on fees while no way is chosen. */
  notes: PayoutWay['notes']
  /** The way that is selected at first. */
  first?: string
  /** See `TermsDifference`. */
  reselectsWayAfterPayout?: boolean
  password: PasswordState
  needsIdentityCheck: boolean
  notice?: CashSetting['notice']
  /** Shows no fee. */
  hidesFee: boolean
  /** See `TermsDifference`. */
  dividesRateFirst: boolean
}

/** How a withdrawal differs from the usual one. */
export interface TermsDifference {
  /** For each way, the page that adds a card. Without one, the card is typed. */
  addCard?: Partial<Record<PayoutType, PagePath>>
  /** Shows the rate, but not the fee of an amount. */
  hidesFee?: boolean
  /** After a payout, the first way is selected again; otherwise none. */
  reselectsWayAfterPayout?: boolean
  /** Large automatic payouts need the member's name. */
  needsName?: boolean
  /** The heading above the rate. */
  costTitle?: string
  /** Divides the rate by 100 before multiplying, as the mall does for vouchers: some fees differ by a cent. */
  dividesRateFirst?: boolean
  /** Other hints, by the usual ones. */
  hints?: Record<string, string>
}

/** Automatic payouts above this amount need the member's name. */
const MOST_WITHOUT_NAME = 2000

/** Converts the mall's settings for a withdrawal. Ways to be paid out that the client doesn't know are left out. */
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
    if (own.hidesFee) return []
    const lines = [
      unlessMissing`${rate && Number(rate)}% ${withdrawal_rule || '手续费费率'}`,
      unlessMissing`到账说明：${arrival_instructions}`,
    ].filter(Boolean)
    return [
      ...(Number(rate) || arrival_instructions ? [{ title: own.costTitle ?? '费用说明', lines }] : []),
      ...(cents(deduct_amount)
        ? [{ title: '固定金额扣除说明', lines: [`${deduct_amount}${unlessMissing`(${unit})`}`, deduct_text] }]
        : []),
    ]
  }
  const { income = 0 } = user_info
  return {
    available: String(income),
    figures: [
      { name: '可提现金额', value: `${income}元` },
      ...(own.hidesFee ? [{ name: '费用说明', value: unlessMissing`${cash_service_fee}%手续费费率` }] : []),
    ],
    tooMuch: '您的可提现金额不足以提现',
    least: setting.min_money,
    fixedFee: cents(deduct_amount) / 100,
    ways: (setting.cash_type_name || [])
      .filter(({ type }) => type in knownWays)
      .map(({ type, name, account, bank_card_list = [], case_service_fee = cash_service_fee }) => ({
        type,
        name: name || inMallsWords(knownWays[type].title),
        icon: payPicture(knownWays[type].picture),
        account,
        rate: case_service_fee === undefined ? undefined : Number(case_service_fee),
        notes: notesOf(case_service_fee),
        fields: (type === 'auto' && !own.needsName ? [] : (knownWays[type].fields ?? [])).map(field => ({
          ...field,
          hint: own.hints?.[field.hint] ?? field.hint,
        })),
        noPayeeUpTo: type === 'auto' ? MOST_WITHOUT_NAME : undefined,
        // Without a page to add a card, the card is typed.
        ...(hasCardPages.value && own.addCard?.[type] && { cards: bank_card_list, addCard: own.addCard[type] }),
      })),
    notes: notesOf(),
    first: setting.cash_type?.[0],
    reselectsWayAfterPayout: own.reselectsWayAfterPayout,
    password: {
      status: setting.pay_password_status,
      isSet: user_info.is_transaction_password,
      passwordPageClosesWhenSet: true,
    },
    needsIdentityCheck: user_info.need_real_auth === 1,
    notice,
    hidesFee: own.hidesFee ?? false,
    dividesRateFirst: own.dividesRateFirst ?? false,
  }
}

/** The fee of an amount, and the `rest` that is paid out. It is negative if the fee is larger. */
export function feeOf(
  amount: string,
  rate = 0,
  { fixedFee = 0, dividesRateFirst = false }: Partial<WithdrawalTerms> = {},
) {
  if (!amount) return { fee: '0', rest: '0' }
  const cost = dividesRateFirst ? Number(amount) * (rate / 100) : (Number(amount) * rate) / 100
  // Rounds like the mall: 1.005 is stored as slightly less, and becomes 1.00.
  const fee = (cost + fixedFee).toFixed(2)
  return { fee, rest: (Number(amount) - Number(fee)).toFixed(2) }
}

/** 12 or 16 to 19 digits, the first not 0. */
const isCardNumber = (text: string) => /^[1-9](\d{11}|\d{15,18})$/.test(text)

/** A field without blanks around it. A card's number has none within, either: it is often copied in groups of four. */
const withoutBlanks = (field: string, text: string) =>
  field === 'bank_account' ? text.replace(/\s/g, '') : text.trim()

/** Ends an action at the first missing field of the payee. */
export function checkPayee({ fields, noPayeeUpTo = 0 }: PayoutWay, payee: Payee, amount: string) {
  if (Number(amount) <= noPayeeUpTo) return
  for (const { key, missing } of fields) {
    const text = withoutBlanks(key, payee[key] ?? '')
    must(!missing || (key === 'bank_account' ? isCardNumber(text) : text), missing ?? '')
  }
}

export const trimmed = (payee: Payee) =>
  Object.fromEntries(Object.entries(payee).map(([field, text]) => [field, text && withoutBlanks(field, text)])) as Payee
