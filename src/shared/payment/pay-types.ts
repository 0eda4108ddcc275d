import { computed } from 'vue'
import type { BankCard, PayData, PayType } from '@/server/payment'
import { mallSetting, words } from '@/session/mall-config'
import { imageRoot } from '@/settings'
import { unlessMissing } from '@/shared/texts/unless-missing'

/** A way to pay, as shown by PayTypes.vue. */
export interface PayOption {
  type: string
  name: string
  icon: string
  /** Cards to choose from. */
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

/** "招商银行(1234)", or the bank alone if the mall sends no number. */
export const cardName = ({ bank, bank_card_no }: Pick<BankCard, 'bank' | 'bank_card_no'>) =>
  `${bank ?? ''}${unlessMissing`(${bank_card_no?.slice(-4)})`}`

const captions: Record<PayType, string> = {
  balance: '',
  balance_protect: '储值宝支付',
  consumption_protect: '消费保支付',
  wechat: '微信支付',
  alipay: '支付宝支付',
  joinpay_wechat: '微信支付-汇聚',
  joinpay_alipay: '支付宝-汇聚',
  joinpay_fast: '银行卡支付',
  bank: '银行卡支付',
  cash: '现金支付',
}

const BALANCES = ['balance', 'balance_protect', 'consumption_protect']

/** Whether a way pays from the member's account at the mall: at once, and with the payment password. */
export const isBalanceLike = (type: string) => BALANCES.includes(type)

/** The address of a way's icon. */
export const payPicture = (type: string) =>
  `${imageRoot}web/static/images/pay/${type.replace(/^joinpay_(?!fast)/, '')}.png`

/**
 * Whether the mall has pages for bank cards. Despite its name, `is_open_card` closes them. Menus and 添加银行卡 may still lead
 * to these pages, so they say that they are closed.
 */
export const hasCardPages = computed(() => !mallSetting.value?.is_open_card)

/** Whether a way can be used. Card payments need the pages for bank cards. */
export const isWayOpen = (type: PayType) => hasCardPages.value || (type !== 'joinpay_fast' && type !== 'bank')

/** The ways to pay that the mall offers and the client knows. `names`: the mall's own names for them. */
export const payOptions = (
  types: PayType[] = [],
  names: Partial<Record<PayType, string>> = {},
  cards: PayCard[] = [],
): PayOption[] =>
  types
    .filter(type => type in captions && isWayOpen(type))
    .map(type => ({
      type,
      name: names[type] || (type === 'balance' ? `${words.balance}支付` : captions[type]),
      icon: payPicture(type),
      ...(type === 'joinpay_fast' && { cards }),
    }))

export const payCard = (card: BankCard): PayCard => ({
  id: card.id,
  bank: card.bank,
  bank_card_no: card.bank_card_no,
  icon: card.icon,
  signed: Boolean(card.is_auth),
  signable: card.open_fast_pay,
})

/** Converts cards from lists that contain signed ones only. */
export const signedCards = (cards: readonly (Omit<PayCard, 'id' | 'signed'> & { card_id: number })[] = []): PayCard[] =>
  cards.map(({ card_id, ...card }) => ({ ...card, id: card_id, signed: true }))

/** The ways to pay an order. */
export const orderPayOptions = (order: PayData) =>
  payOptions(
    order.supportPayTypes,
    { balance_protect: order.balance_protect_name, consumption_protect: order.consumption_protect_name },
    order.user_bank_card_list?.map(payCard),
  )
