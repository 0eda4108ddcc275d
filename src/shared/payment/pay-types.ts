import { type BankCard, joinpay_pay_config, type PaymentPayload, type PayType } from '@/server/payment'
import { get } from '@/session/request'
import { imageRoot } from '@/settings'
import { words } from '@/session/mall-config'
import { toast } from '@/shell/feedback'
import { isWeChat, openMiniProgram, openScheme, paymentAddress, setPay } from '@/shell/payment'
import { usePage } from '@/shell/use-page'
import { must } from '@/shared/requests/use-action'

/** One way to pay, as PayTypes.vue shows it. */
export interface PayOption {
  type: string
  name: string
  icon: string
  /** Given: the member pays with one of these. */
  cards?: PayCard[]
}

export interface PayCard {
  id: number
  bank: string
  bank_card_no: string
  icon: string
  /** Only signed cards can pay. */
  signed: boolean
  /** An unsigned card that can be signed. */
  signable?: boolean
}

const captions: Record<PayType, string> = {
  balance: '',
  balance_protect: '',
  consumption_protect: '',
  wechat: '微信支付',
  alipay: '支付宝支付',
  joinpay_wechat: '微信支付-汇聚',
  joinpay_alipay: '支付宝-汇聚',
  joinpay_fast: '银行卡支付',
  bank: '银行支付',
  cash: '现金支付',
}

const BALANCES = ['balance', 'balance_protect', 'consumption_protect']

/** Paid from an account at the mall: done when the server says so, and guarded by the payment password. */
export const isBalanceLike = (type: string) => BALANCES.includes(type)

/** The ways to pay that the server offers; the protected balances have names of the mall's own. */
export const payOptions = (
  types: PayType[],
  names: Partial<Record<PayType, string>> = {},
  cards: PayCard[] = [],
): PayOption[] =>
  types.map(type => ({
    type,
    name: names[type] ?? (type === 'balance' ? `${words.balance}支付` : captions[type]),
    icon: `${imageRoot}web/static/images/pay/${type.replace(/^joinpay_(?!fast)/, '')}.png`,
    ...(type === 'joinpay_fast' && { cards }),
  }))

export const payCard = (card: BankCard): PayCard => ({
  id: card.id,
  bank: card.bank,
  bank_card_no: card.bank_card_no,
  icon: card.icon,
  signed: Boolean(Number(card.is_auth)),
  signable: card.open_fast_pay,
})

interface Ways {
  /** The provider's mini program takes "joinpay_wechat" where the mall has opened it. */
  miniProgram?: boolean
  /** "joinpay_alipay" opens the payment app itself, not its page. */
  alipayApp?: boolean
  /** "cash" changes hands at a counter, and is paid like a balance. */
  counter?: boolean
  /** What the card page pays for, unless it is an order. */
  buyType?: 'recharge'
  /** What is said of a payment through an app: paid, and not paid. */
  words?: [string, string]
}

const isMiniProgramOpen = () =>
  get(joinpay_pay_config).then(
    config => Number(config.joinpay_wechat_app_payment_open) === 1,
    () => false,
  )

export type Outcome = 'paid' | 'unpaid' | 'away'

/**
 * Sees a payment through that the mall has accepted. Says how it ended and gives the member time to read it;
 * 'away' when another page or app has taken over, or when the member has left: nothing follows then.
 */
export function usePayLaunch({
  miniProgram,
  alipayApp,
  counter,
  buyType,
  words: said = ['支付成功', '未支付'],
}: Ways = {}) {
  const { after, push, replace } = usePage()

  async function end(ms: number, text: string, outcome: Outcome): Promise<Outcome> {
    toast(text)
    let stayed = false
    await after(ms, () => (stayed = true))
    return stayed ? outcome : 'away'
  }

  return async (type: PayType, payload: PaymentPayload, card?: PayCard): Promise<Outcome> => {
    if (isBalanceLike(type) || (counter && type === 'cash')) return end(500, '支付成功!', 'paid')
    if (type === 'joinpay_fast') {
      must(card, '请选择银行卡')
      const order = JSON.stringify({ union_id: payload.union_id, card_id: card.id })
      await replace('pages/bankCard/add_card/add_card', { type: 10, order, buyType })
      return 'away'
    }
    if (type === 'joinpay_wechat' && miniProgram && (await isMiniProgramOpen())) {
      openMiniProgram(`/pages/payIndex/payIndex?rc_result=${JSON.stringify(payload)}`)
      return 'away'
    }
    if (type === 'joinpay_alipay' && !isWeChat()) {
      const address = paymentAddress(payload.result)
      if (alipayApp) openScheme(address)
      else await push('pages/index/webView', { url: address, title: '支付' })
      return 'away'
    }
    const paid = await setPay(type === 'alipay' ? payload.alipay_content : payload, type)
    return end(1000, said[paid ? 0 : 1], paid ? 'paid' : 'unpaid')
  }
}
