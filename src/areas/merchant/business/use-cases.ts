import { deskApi, type DeskCase } from '@/server/merchant'
import { post } from '@/session/request'
import type { OrderAction } from '@/shared/orders/order-view'
import { useAction } from '@/shared/requests/use-action'
import { type Proof, useDeal } from '@/shared/requests/use-deal'
import { confirm, toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

type Step = 'agree' | 'refuse' | 'receive' | 'pay' | 'finish'

/**
 * How far a case is, and what the merchant has to do. Its flags tell, since the mall counts its states in two ways; where
 * there are none, a parcel is on its way back once it has a number, and taken in from state 3 on.
 */
export function readCase({
  status,
  type,
  express_no,
  is_send = express_no ? 1 : 0,
  is_confirm = status === 3 ? 1 : 0,
  is_refund,
}: Pick<DeskCase, 'status' | 'type' | 'express_no' | 'is_send' | 'is_confirm' | 'is_refund'>): {
  state: string
  steps: Step[]
} {
  if (status === 1) return { state: '待审核', steps: ['refuse', 'agree'] }
  if (status === 2 || status === 3) {
    if (type && status === 2 && !is_send) return { state: '待买家发货', steps: [] }
    if (type && !is_confirm) return { state: '待卖家收货', steps: ['receive'] }
    // Goods that are exchanged go out anew, and nothing is paid.
    if (type === 2) return { state: '待卖家处理', steps: ['finish'] }
    if (!is_refund) return { state: '待卖家退款', steps: ['pay'] }
  }
  // Over without any money back.
  return { state: type !== 2 && is_refund === 0 ? '已拒绝' : '已完成', steps: [] }
}

/** What the buyer asks for. */
export const caseTypes: Record<number, string | undefined> = { 0: '仅退款', 1: '退货退款', 2: '换货' }

const names: Record<Step, string> = {
  agree: '同意',
  refuse: '拒绝',
  receive: '确认收货',
  pay: '确认打款',
  finish: '确认处理',
}

interface Differences {
  /** Says first that an address has to be chosen. */
  asksForAddress?: boolean
  /** Received goods are told by a request of their own. */
  takesOver?: boolean
  /** The page shows the case itself: a new one takes its place. */
  isCase?: boolean
}

/** What a merchant decides on a case, one thing at a time; `reload` shows what came of it. */
export function useCases(reload: () => unknown, { asksForAddress, takesOver, isCase }: Differences) {
  const { choose } = usePage()
  let about = 0
  const settle = useDeal((): Proof => ({
    name: '售后详情',
    page: 'mch/merchant/business/refundDetail',
    query: { id: about },
    instead: isCase || undefined,
  }))
  /** Where buyers send goods back to: chosen once for all cases that this page agrees to. */
  let address: number | undefined

  const decide = useAction(async (step: Step, one: DeskCase) => {
    const { id, type, refund_price, address_id } = one
    if (step === 'agree' && address === undefined) {
      if (asksForAddress && !(await confirm({ text: '请先选择退货地址' }))) return
      const chosen = await choose<{ id: number; text: string }>('mch/merchant/business/addressList')
      address = chosen?.id
      return chosen && toast(`已选好退货地址：${chosen.text}，请再点一次“同意”`)
    }
    // The mall takes a yes for whatever is next by now: only the step that was tapped may be.
    const { detail } = await post(deskApi.case, { id }, { loading: true })
    if (!readCase({ ...one, ...detail }).steps.includes(step)) {
      await reload()
      return toast('售后状态已更新，请再确认一次')
    }
    about = id
    if (step === 'receive' && takesOver) {
      await settle(deskApi.receiveReturn, { refund_order_id: id })
      toast('确认收货成功')
    } else {
      const decision = {
        order_refund_id: id,
        is_agree: step === 'refuse' ? 2 : 1,
        type,
        refund_price,
        address_id: step === 'agree' ? address! : address_id,
      } as const
      await settle(deskApi.decide, decision, { say: true }).catch(error => {
        // The address may be what was refused: it is chosen anew.
        if (step === 'agree') address = undefined
        throw error
      })
    }
    // Not awaited, so that the next case can be decided.
    void reload()
  })

  return (one: DeskCase): OrderAction[] =>
    readCase(one).steps.map(step => ({
      name: names[step],
      look: step === 'refuse' ? 'quiet' : 'main',
      run: () => decide(step, one),
    }))
}
