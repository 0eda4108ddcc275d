import { Agreement, deskApi, type DeskRefund, DeskRefundStatus } from '@/server/merchant'
import { RefundType } from '@/server/refund'
import { askMall } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { useAction } from '@/shared/requests/use-action'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { confirm, toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/**
 * What the merchant can do about a refund request. `receiveInPerson` is for goods that came back without a parcel. `finish`
 * ends an exchange, for which nothing is paid.
 */
type Step = 'agree' | 'refuse' | 'receive' | 'receiveInPerson' | 'pay' | 'finish'

/**
 * The state of a refund request and the steps open to the merchant. `is_send` and `is_confirm` count only while goods
 * come back. At a mall without `is_send`, a parcel number means that the goods are on their way.
 */
export function readRefund({
  status,
  type,
  is_receipt,
  express_no,
  is_send = express_no ? 1 : 0,
  is_confirm,
  is_refund,
}: Pick<DeskRefund, 'status' | 'type' | 'is_receipt' | 'express_no' | 'is_send' | 'is_confirm' | 'is_refund'>): {
  state: string
  steps: Step[]
} {
  if (status === DeskRefundStatus.requested) return { state: '待审核', steps: ['agree', 'refuse'] }
  const comesBack =
    type === RefundType.withReturn || type === RefundType.exchange || (is_receipt === 1 && is_send === 1)
  if (comesBack && status === DeskRefundStatus.awaitingReturn && !is_confirm)
    return is_send ? { state: '待卖家收货', steps: ['receive'] } : { state: '待买家发货', steps: ['receiveInPerson'] }
  if (status === DeskRefundStatus.awaitingReturn || status === DeskRefundStatus.awaitingMerchant) {
    // For an exchange new goods are shipped, and nothing is paid.
    if (type === RefundType.exchange) return { state: '待卖家处理', steps: ['finish'] }
    if (!is_refund)
      return { state: status === DeskRefundStatus.awaitingMerchant ? '待卖家处理' : '待卖家退款', steps: ['pay'] }
  }
  return { state: '已完成', steps: [] }
}

const refundTypes: Record<number, string | undefined> = {
  [RefundType.refundOnly]: '仅退款',
  [RefundType.withReturn]: '退货退款',
  [RefundType.exchange]: '换货',
}

/** What the buyer asks for. Where no goods come back, the merchant has to know whether the buyer has them. */
export function wishOf({ type, is_receipt }: Pick<DeskRefund, 'type' | 'is_receipt'>) {
  // -1 if the buyer hasn't said it.
  const arrival = ['未收到货', '已收到货'][is_receipt ?? -1]
  return type === RefundType.refundOnly && arrival ? `仅退款（${arrival}）` : refundTypes[type]
}

const stepNames: Record<Step, string> = {
  agree: '同意',
  refuse: '拒绝',
  receive: '确认收货',
  receiveInPerson: '确认收货',
  pay: '确认打款',
  finish: '确认处理',
}

const looks: Record<Step, OrderAction['look']> = {
  agree: 'main',
  refuse: 'quiet',
  receive: 'main',
  // Only outlined, so that it is not tapped too early: most goods without a parcel number are still with the buyer.
  receiveInPerson: undefined,
  pay: 'main',
  finish: 'main',
}

interface PageDifferences {
  /** Tells the merchant that a return address is needed before opening the list of addresses. */
  asksForAddress?: boolean
  /** Confirms returned goods by `deskApi.receiveReturn` in place of `deskApi.decide`. */
  confirmsReturns?: boolean
  /**
   * The page shows a single request. There the merchant can confirm goods that came back without a parcel. When no answer
   * comes, the page is replaced by one that shows the result.
   */
  isDetailPage?: boolean
}

/** The merchant's decisions on refund requests, one at a time. `reload` refreshes the page. */
export function useRefundRequests(
  reload: () => unknown,
  { asksForAddress, confirmsReturns, isDetailPage }: PageDifferences,
) {
  const { choose } = usePage()
  /** The request that was decided last. */
  let decidedId = 0
  const settle = useDeal((): Proof => ({
    name: '售后详情',
    page: 'mch/merchant/business/refundDetail',
    query: { id: decidedId },
    replacesPage: isDetailPage || undefined,
  }))
  /** The address for returned goods, chosen once for all requests that are accepted on this page. */
  let address: number | undefined

  const decide = useAction(async (step: Step, refund: DeskRefund) => {
    const { id, type, refund_price, address_id } = refund
    if (step === 'agree' && address === undefined) {
      if (asksForAddress && !(await confirm({ text: '请先选择退货地址' }))) return
      const chosen = await choose<{ id: number; text: string }>('mch/merchant/business/addressList')
      address = chosen?.id
      // The page looks as before: without a word, who thinks it is done would leave the buyer waiting.
      return chosen && toast(`已选好退货地址：${chosen.text}，请再点一次“同意”`)
    }
    // Most goods without a parcel number are still with the buyer, who could be refunded after the next tap.
    const question = '买家还没有填写退货快递。确定已经当面收到退回的商品吗？'
    if (step === 'receiveInPerson' && !(await confirm({ text: question }))) return
    // The mall takes an approval for whichever step is next. Check that it is still the step that was tapped.
    const { detail } = await askMall(deskApi.refund, { id }, { loading: true })
    if (!readRefund({ ...refund, ...detail }).steps.includes(step)) {
      await reload()
      return toast('售后状态已更新，请再确认一次')
    }
    decidedId = id
    if (step === 'receive' && confirmsReturns) {
      await settle(deskApi.receiveReturn, { refund_order_id: id })
      toast('确认收货成功')
    } else {
      const decision = {
        order_refund_id: id,
        is_agree: step === 'refuse' ? Agreement.no : Agreement.yes,
        type,
        refund_price,
        address_id: step === 'agree' ? address! : address_id,
      } as const
      await settle(deskApi.decide, decision, { showsMessage: true }).catch(error => {
        // The refusal may be about the address: ask for another one next time.
        if (step === 'agree') address = undefined
        throw error
      })
    }
    // Not awaited, so that the next request can be decided at once.
    void reload()
  })

  return (refund: DeskRefund): OrderAction[] =>
    readRefund(refund)
      .steps.filter(step => isDetailPage || step !== 'receiveInPerson')
      .map(step => ({
        name: stepNames[step],
        look: looks[step],
        run: () => decide(step, refund),
      }))
}
