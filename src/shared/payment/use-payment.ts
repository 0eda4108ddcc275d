import { reactive, ref, watchEffect } from 'vue'
import { joinpayConfig, type PaymentPayload, type PaymentRequest, type PayType } from '@/server/payment'
import { orderApi } from '@/server/order'
import { get, request } from '@/session/request'
import { must, useAction } from '@/shared/requests/use-action'
import { type Proof, type Settle, useDeal } from '@/shared/requests/use-deal'
import { toast } from '@/shell/feedback'
import { isWeChat, openMiniProgram, openScheme, paymentAddress, payByApp } from '@/shell/payment'
import type { Value } from '@/shell/address'
import type { PagePath } from '@/shell/page-path'
import { usePage } from '@/shell/use-page'
import { type PasswordState, usePayPassword } from './pay-password'
import { QuickPayType } from './bank-cards'
import { isBalanceLike, type PayCard, type PayOption } from './pay-types'

export interface PayChoice {
  /** The way and what guards it, as every request of a payment carries them. */
  how: Omit<PaymentRequest, 'union_id'>
  card?: PayCard
  /** Paid by the request itself. Every other way only begins with it: no money moves before the app or the card page. */
  atOnce: boolean
}

/** What tells one payment from another. */
export interface PaymentPlan {
  /** The ways to pay, once they are known. */
  options: () => readonly PayOption[] | undefined
  /** Nothing is to be paid: the mall is asked also without a way to pay. */
  isFree?: () => boolean
  /** Whether an account at the mall wants the payment password, and whether the member has one. */
  password?: () => PasswordState | undefined
  /** Ends the action with a word while something is missing. */
  check?: () => void
  /**
   * Sends the payment. A signed card pays on a page of its own: for that `union_id` is enough. False: nothing was sent,
   * and the member knows why.
   */
  send: (choice: PayChoice, settle: Settle) => Promise<PaymentPayload | undefined | false>
  /** What is paid is an order that waits among the others until then. */
  isOrder?: boolean
  /** The request that begins the payment places the order, too: one that is lost may have left an order. */
  places?: boolean
  /** What follows, also for a member who has gone elsewhere meanwhile. Undefined: nothing could be opened to pay with. */
  ended: (isPaid: boolean | undefined, choice: PayChoice) => unknown
  /** Where the member sees whether it was paid, when nobody has said so. */
  proof: Proof
  /** The member is back from another app or page; unless set, the proof is shown. */
  returned?: () => unknown
  /** The mall may want "joinpay_wechat" to be paid in the payment provider's mini program. */
  miniProgram?: true
  /** "joinpay_alipay" opens the payment app itself, not its page. */
  alipayApp?: boolean
  /** "cash" changes hands at a counter, and is paid like a balance. */
  counter?: boolean
  /** What the card page pays for, unless it is an order. */
  buyType?: 'recharge'
  /** Where "bank" pays, and where cards are added: unless set, the mall's page for cards. */
  cardPage?: CardPage
  /**
   * Said when it is paid from an account at the mall, when it is paid by an app, and when it is not. An empty first one
   * leaves it to the mall.
   */
  words?: readonly [paid: string, paidByApp: string, unpaid: string]
}

export interface CardPage {
  page: PagePath
  query?: Record<string, Value>
}

const MALLS_CARDS: CardPage = { page: 'pages/bankCard/add_card/add_card' }

export interface Payment {
  readonly options: readonly PayOption[]
  /** The first way unless another was chosen. */
  type: string | undefined
  /** The first card if it is signed, unless another was chosen. */
  card: PayCard | undefined
  readonly busy: boolean
  /** Where a card is added. */
  readonly cardPage: CardPage
  pay: () => Promise<void>
}

/** The payment by card that was begun here last. */
export const cardPayment: {
  union_id?: number | string
  payment_order_union_id?: number
  /** Where another way to pay the order can be chosen. What was typed elsewhere is gone. */
  at?: { to: PagePath; query: Record<string, string> }
} = {}

/** Whether the mall has the money that an app or a bank was to pay. */
export async function isPaid(payment_order_union_id: number) {
  const reply = await request('POST', orderApi.isPaid, { payment_order_union_id }, { quiet: true }).catch(
    () => undefined,
  )
  return reply?.code === 0 && reply.data.is_pay === 1
}

const isMiniProgramOpen = () =>
  get(joinpayConfig).then(
    config => config.joinpay_wechat_app_payment_open === 1,
    () => false,
  )

/** The course of every payment: the way, the card, the password, one request, the payment app, and how it ended. */
export function usePayment(plan: PaymentPlan): Payment {
  const { after, isOnTop, onShow, onUnload, openAddress, path, push, query, replace } = usePage()
  const [paid, paidByApp, unpaid] = plan.words ?? ['支付成功!', '支付成功', '未支付']
  const { cardPage = MALLS_CARDS } = plan
  const settle = useDeal(() => ({ instead: true, ...plan.proof }))
  const askPayPassword = usePayPassword()
  const type = ref<string>()
  const card = ref<PayCard>()
  let isAway = false

  watchEffect(() => {
    const options = plan.options()
    if (!options) return
    if (!options.some(option => option.type === type.value)) type.value = options[0]?.type
    const first = options.find(option => option.type === type.value)?.cards?.[0]
    if (!card.value && first?.signed) card.value = first
  })

  onShow(() => {
    if (!isAway) return
    isAway = false
    const { page, query } = plan.proof
    void (plan.returned ? plan.returned() : replace(page, query))
  })

  /** Says how it ended and gives the member time to read it. */
  async function end(isPaid: boolean | undefined, choice: PayChoice, text: string, ms: number) {
    if (isPaid !== undefined && text) toast(text)
    await after(ms)
    await plan.ended(isPaid, choice)
  }

  /** True once it is open. */
  async function openPaymentPage(result?: string): Promise<boolean> {
    const address = paymentAddress(result)
    if (address && plan.alipayApp) return openScheme(address)
    if (address) return Boolean(await push('pages/index/webView', { payment: address, title: '支付' }))
    toast('支付页面没有打开，请换一种支付方式')
    return false
  }

  async function launch(choice: PayChoice, payload: PaymentPayload | undefined) {
    if (payload?.payed_url && (await openAddress(payload.payed_url, 'replace'))) return
    if (choice.atOnce) return end(true, choice, paid, 500)
    const { pay_type } = choice.how
    const inMiniProgram = Boolean(plan.miniProgram) && pay_type === 'joinpay_wechat' && (await isMiniProgramOpen())
    // The member is somewhere else by now: no app comes over that.
    if (!isOnTop()) return toast(plan.isOrder ? '订单已提交，可在待付款中支付' : '支付未完成，没有扣款')
    if (choice.card) {
      cardPayment.union_id = payload?.union_id
      cardPayment.payment_order_union_id = payload?.payment_order_union_id
      cardPayment.at = plan.isOrder ? { to: path, query } : undefined
      const order = JSON.stringify({ union_id: payload?.union_id, card_id: choice.card.id })
      const { page, query: card } = pay_type === 'bank' ? cardPage : MALLS_CARDS
      const proof = JSON.stringify(plan.proof)
      return void (await replace(page, { ...card, type: QuickPayType.pay, order, proof, buyType: plan.buyType }))
    }
    if (inMiniProgram || (pay_type === 'joinpay_alipay' && !isWeChat())) {
      isAway = inMiniProgram
        ? await openMiniProgram(`/pages/payIndex/payIndex?rc_result=${JSON.stringify(payload)}`)
        : await openPaymentPage(payload?.result)
      // The order stands already: another tap on this page would place a second one.
      if (!isAway && plan.places) await end(undefined, choice, '', 1000)
      return
    }
    const isDone = await payByApp(pay_type === 'alipay' ? payload?.alipay_content : payload, pay_type)
    return end(isDone, choice, isDone ? paidByApp : unpaid, 1000)
  }

  const pay = useAction(async () => {
    must(type.value || plan.isFree?.(), '请选择支付方式')
    // Undefined only for what is free.
    const pay_type = type.value as PayType
    const atOnce = !pay_type || isBalanceLike(pay_type) || Boolean(plan.counter && pay_type === 'cash')
    const choice: PayChoice = { how: { pay_type }, atOnce }
    const option = plan.options()?.find(option => option.type === type.value)
    must(!option?.note, option?.note ?? '')
    if (option?.cards) {
      must(card.value, '请选择银行卡')
      choice.card = card.value
    }
    plan.check?.()
    const password = plan.password?.()
    if (isBalanceLike(pay_type) && password) {
      const digits = await askPayPassword(password)
      if (digits === false) return
      if (digits) choice.how.transaction_password = digits
    }
    const begins = !atOnce && !plan.places
    const payload = await plan.send(choice, (to, ask, options) =>
      settle(to, ask, { begins, say: atOnce && !paid, ...options }),
    )
    if (payload !== false) await launch(choice, payload)
  })

  // The form and the cart are empty by now: without a word the same goods would be ordered again.
  onUnload(way => {
    const isNew = plan.isOrder && query.queue_id && plan.options()
    if (way === 'back' && isNew && !pay.busy) toast('订单已提交，可在待付款中支付')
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
