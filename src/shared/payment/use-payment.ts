import { computed, reactive, ref, watch, watchEffect } from 'vue'
import { orderApi } from '@/server/order'
import { joinpayConfig, type PayData, type PaymentPayload, type PaymentRequest, type PayType } from '@/server/payment'
import { askMall, request } from '@/session/request'
import { must, useAction } from '@/shared/requests/use-action'
import { type Proof, type Settle, useDeal } from '@/shared/requests/use-deal'
import type { Loading } from '@/shared/requests/use-load'
import type { Value } from '@/shell/address'
import { now } from '@/shell/clock'
import { announce } from '@/shell/events'
import { toast } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import { isWeChat, openMiniProgram, openInPaymentApp, paymentAddress, payByApp } from '@/shell/payment'
import { usePage } from '@/shell/use-page'
import { QuickPayType } from './bank-cards'
import { confirmUnpaid, notePayment } from './late-payments'
import { type PasswordState, usePayPassword } from './pay-password'
import { isBalanceLike, type PayCard, type PayOption } from './pay-types'

export interface PayChoice {
  /** The way to pay and the password: fields of every payment request. */
  paymentFields: Omit<PaymentRequest, 'union_id'>
  card?: PayCard
  /** The request itself pays. For other ways, it only starts the payment in an app or on the card page. */
  paysAtOnce: boolean
}

/** The differences between payments. */
export interface PaymentPlan {
  /** The ways to pay; undefined while loading. */
  options: () => readonly PayOption[] | undefined
  /** Nothing is to be paid, so no way to pay is needed. */
  isFree?: () => boolean
  /** Whether payments from the member's account need the password, and whether it is set. By default the `order` says it. */
  password?: () => PasswordState | undefined
  /** Ends the action if something is missing. */
  check?: () => void
  /**
   * Sends the payment request and resolves with the mall's answer. For signed cards an answer with `union_id` is
   * enough, since they pay on a page of their own. False: nothing was sent, and the member knows why; or the next page
   * is open already.
   */
  send: (choice: PayChoice, settle: Settle) => Promise<PaymentPayload | undefined | false>
  /**
   * The order that is paid. If the mall refuses to load it again, it was paid or cancelled elsewhere: the `proof` opens,
   * which shows it.
   */
  order?: Pick<Loading<Partial<PayData>>, 'data' | 'failure'>
  /** The member finds the order in 待付款 until it is paid. By default if there is an `order`. */
  isListed?: boolean
  /** The order's number, unless the `order` has it. The member is asked before it is paid a second time. */
  orderNo?: () => string | undefined
  /** The payment request also places the order, so there may be an order even without an answer. */
  placesOrder?: boolean
  /**
   * Runs after the payment, also if another page is open by then. `isPaid` is undefined if no payment page could be
   * opened.
   */
  ended: (isPaid: boolean | undefined, choice: PayChoice) => unknown
  /** The page that shows whether it was paid, for when no answer comes. */
  proof: Proof
  /** Runs when the member returns from another app. By default the `proof` opens: here, they might pay once more. */
  returned?: () => unknown
  /** "joinpay_wechat" may be paid in the payment provider's mini program, if the mall says so. */
  allowsMiniProgram?: true
  /** "joinpay_alipay" opens the payment app, not a web page. */
  opensAlipayApp?: boolean
  /** No card is chosen at first. By default it is the first one, if that is signed. */
  startsWithoutCard?: true
  /** "cash" is paid at the counter: the request is enough. */
  takesCash?: boolean
  /** Tells the card page what is paid, unless it is an order. */
  paidFor?: 'recharge'
  /** The page where "bank" pays and cards are added; the mall's card page by default. */
  cardPage?: CardPage
  /** Messages in place of the usual ones. */
  messages?: Partial<typeof usualMessages>
}

export interface CardPage {
  page: PagePath
  query?: Record<string, Value>
}

const usualMessages = {
  /** After a payment from the member's account. If it is empty, the mall's message is shown. */
  paid: '支付成功!',
  paidByApp: '支付成功',
  unpaid: '未支付',
}

/** The mall's own page for bank cards. */
const MALL_CARD_PAGE: CardPage = { page: 'pages/bankCard/add_card/add_card' }

export interface Payment {
  readonly options: readonly PayOption[]
  /** The chosen way; at first the first one. */
  type: string | undefined
  /** The chosen card; at first the first one, if it is signed. */
  card: PayCard | undefined
  readonly busy: boolean
  /** The page that adds a card. */
  readonly cardPage: CardPage
  pay: () => Promise<void>
}

/** What a card pays: the card page's query has it as `order`. */
export interface CardPayment {
  card_id: number
  union_id?: number
  payment_order_union_id?: number
  orderNo?: string
  /** When a new order was placed, in seconds. */
  placedAt?: string
  isNewOrder?: boolean
}

/**
 * For a member who leaves the payment of a new order: the order form and the cart are empty by now, and without this
 * message they might order the same goods again.
 */
export const sayOrderIsPlaced = () => toast('订单已提交，可在待付款中支付')

/** Asks the mall whether it has received a payment by an app or a bank. */
export async function isPaid(payment_order_union_id: number) {
  const reply = await request(orderApi.isPaid, { payment_order_union_id }, { quiet: true }).catch(() => undefined)
  return reply?.code === 0 && reply.data?.is_pay === 1
}

const isMiniProgramOpen = () =>
  askMall(joinpayConfig).then(
    config => config.joinpay_wechat_app_payment_open === 1,
    () => false,
  )

/** Runs a payment: way, card, password, one request, the payment app, and the result. */
export function usePayment(plan: PaymentPlan): Payment {
  const { after, isOnTop, onShow, onUnload, push, query, replace, returnTo } = usePage()
  const { order, cardPage = MALL_CARD_PAGE, isListed = Boolean(order) } = plan
  const messages = { ...usualMessages, ...plan.messages }
  /** Only the cashier of a new order has this value, which chains spell differently. */
  const isNewOrder = Boolean(query.queue_id || query.queueId)
  const settle = useDeal(() => ({ replacesPage: true, ...plan.proof }))
  const askPayPassword = usePayPassword()
  const type = ref<string>()
  const cardId = ref<number>()
  /** The cards of the chosen way. */
  const cards = () => plan.options()?.find(option => option.type === type.value)?.cards
  /** Undefined once the chosen card was removed on another page: no other card takes its place unnoticed. */
  const card = computed({
    get: () => cards()?.find(({ id, signed }) => signed && id === cardId.value),
    set: chosen => (cardId.value = chosen?.id),
  })
  /** When a new order was placed, in seconds. */
  let { placedAt } = query
  /** The mall doesn't tell the number of an order that the payment request has placed. */
  const orderNo = () => plan.orderNo?.() ?? order?.data?.orderNo ?? placedAt
  const note = () => notePayment(orderNo(), placedAt)
  /** The member is paying in another app. */
  let isAway = false
  // The app didn't open, or stands beside the client.
  watch(type, () => (isAway = false))

  watchEffect(() => {
    const options = plan.options()
    if (!options) return
    // When the mall stops offering the chosen way, the member chooses again, or another account would be charged
    // unnoticed.
    if (!options.some(option => option.type === type.value))
      type.value = type.value === undefined || plan.isFree?.() ? options[0]?.type : ''
    const first = cards()?.[0]
    if (cardId.value === undefined && first?.signed && !plan.startsWithoutCard) cardId.value = first.id
  })

  onShow(() => {
    if (!isAway) return
    isAway = false
    // Again: paying may have taken minutes.
    note()
    void (plan.returned ? plan.returned() : replace(plan.proof.page, plan.proof.query))
  })

  /** Shows the result, and gives the member time to read it. */
  async function end(isPaid: boolean | undefined, choice: PayChoice, text: string, milliseconds: number) {
    if (isPaid !== undefined && text) toast(text)
    if (isPaid) announce('paid')
    await after(milliseconds)
    await plan.ended(isPaid, choice)
  }

  /** Resolves with whether a page was opened. */
  async function openPaymentPage(result?: string): Promise<boolean> {
    const address = paymentAddress(result)
    if (address && plan.opensAlipayApp) return openInPaymentApp(address)
    if (address) return Boolean(await push('pages/index/webView', { payment: address, title: '支付' }))
    toast('支付页面无法打开，请换一种支付方式')
    return false
  }

  /** Leads to the page on which a card pays, with the SMS code that the bank sends. */
  function payByCard(pay_type: PayType, { id: card_id }: PayCard, payload: PaymentPayload = {}) {
    const { union_id, payment_order_union_id } = payload
    const order: CardPayment = { card_id, union_id, payment_order_union_id, orderNo: orderNo(), placedAt, isNewOrder }
    const { page, query: cardQuery } = pay_type === 'bank' ? cardPage : MALL_CARD_PAGE
    return replace(page, {
      ...cardQuery,
      type: QuickPayType.pay,
      order: JSON.stringify(order),
      proof: JSON.stringify(plan.proof),
      buyType: plan.paidFor,
      // The address doesn't keep this text: after a reload, the code has been sent already.
      sendsCode: 'now',
    })
  }

  /** Pays in an app or on a web page. Shows the result, unless the member is still paying there. */
  async function payOutside(choice: PayChoice, payload: PaymentPayload | undefined, inMiniProgram: boolean) {
    const { pay_type } = choice.paymentFields
    // Before the app opens: a phone with little memory may end this page meanwhile.
    const takeBack = note()
    let outcome: boolean | 'elsewhere' | undefined
    if (inMiniProgram) {
      const data = encodeURIComponent(JSON.stringify(payload))
      isAway = await openMiniProgram(`/pages/payIndex/payIndex?rc_result=${data}`)
    } else if (pay_type === 'joinpay_alipay' && !isWeChat()) isAway = await openPaymentPage(payload?.result)
    else outcome = await payByApp(pay_type === 'alipay' ? payload?.alipay_content : payload, pay_type)
    if (isAway) return
    if (outcome) note()
    else takeBack()
    const isDone = outcome === 'elsewhere' ? undefined : outcome
    await end(isDone, choice, isDone ? messages.paidByApp : messages.unpaid, 1000)
  }

  const pay = useAction(async () => {
    // The page is still in front: the payment app didn't open, or stands beside it. The member no longer waits for it.
    isAway = false
    must(type.value || plan.isFree?.(), '请选择支付方式')
    // Empty only if nothing is to be paid.
    const pay_type = type.value as PayType
    const paysAtOnce = !pay_type || isBalanceLike(pay_type) || Boolean(plan.takesCash && pay_type === 'cash')
    const choice: PayChoice = { paymentFields: { pay_type }, paysAtOnce }
    const option = plan.options()?.find(option => option.type === type.value)
    if (option?.cards) {
      must(card.value, '请选择银行卡')
      choice.card = card.value
    }
    plan.check?.()
    const text = '上次支付的结果可能还在确认中，再付一次可能会重复扣款。确定继续吗？'
    if (!(await confirmUnpaid(orderNo(), query.createdAt, { text, confirm: '再付一次' }))) return
    const { pay_password_status: status, is_pay_password: isSet } = order?.data ?? {}
    const password = plan.password ? plan.password() : { status, isSet }
    if (isBalanceLike(pay_type) && password) {
      const agreedAmount = order?.data?.amount
      const digits = await askPayPassword(password)
      if (digits === false) return
      // Below the keypad, the page loads again when the member returns from another app.
      must(order?.data?.amount === agreedAmount, '支付金额已变动，请核对后再支付')
      if (digits) choice.paymentFields.transaction_password = digits
    }
    /** The request only starts a payment. If its answer is lost, the member may simply try again. */
    const startsPayment = !paysAtOnce && !plan.placesOrder
    const payload = await plan.send(choice, (to, ask, options) =>
      settle(to, ask, { startsPayment, showsMessage: paysAtOnce && !messages.paid, ...options }),
    )
    if (payload === false) return
    if (paysAtOnce) return end(true, choice, messages.paid, 500)

    if (plan.placesOrder) placedAt = String(Math.floor(now() / 1000))
    const inMiniProgram =
      Boolean(plan.allowsMiniProgram) && pay_type === 'joinpay_wechat' && (await isMiniProgramOpen())
    // The member has opened another page: no app may cover it.
    if (!isOnTop()) return isListed ? sayOrderIsPlaced() : toast('支付未完成，没有扣款')
    if (choice.card) await payByCard(pay_type, choice.card, payload)
    else await payOutside(choice, payload, inMiniProgram)
  })

  watch(
    () => order?.data !== undefined && order.failure?.kind === 'refused' && !pay.busy,
    isEnded => isEnded && returnTo(plan.proof.page, plan.proof.query),
  )

  onUnload(way => {
    // The mall refuses to load an order once it is paid or cancelled.
    const isUnpaid = isListed && order?.failure?.kind !== 'refused'
    if (way === 'back' && isNewOrder && isUnpaid && !pay.busy) sayOrderIsPlaced()
  })

  return reactive({
    get options() {
      return plan.options() ?? []
    },
    type,
    card,
    get busy() {
      return pay.busy
    },
    cardPage,
    pay,
  })
}
