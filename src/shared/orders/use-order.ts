import { ref, watch } from 'vue'
import type { Address } from '@/server/address'
import { contest } from '@/server/contest'
import type { OrderAsk, OrderLine, OrderPreview, OrderSubmitAsk } from '@/server/order'
import { Refused, tell } from '@/session/request'
import type { Query, Value } from '@/shell/address'
import { toast } from '@/shell/feedback'
import type { Stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { must, useAction } from '@/shared/requests/use-action'
import { type Settle, useDeal } from '@/shared/requests/use-deal'
import { formAddressId, useDeliveryAddress } from '@/shared/places/use-delivery-address'
import { useOrderChoices } from './use-order-choices'

export type PayPage = 'pages/order/pay' | 'plugins/luckyGroup/order/pay'

/** What tells one order form from another. */
export interface OrderPlan<Preview extends OrderPreview = OrderPreview> {
  /** A new function asks again. */
  preview: (ask: OrderAsk, query: Query) => Promise<Preview>
  /** Places the order; says where it is paid, and with what query. */
  submit: (ask: OrderSubmitAsk, query: Query, settle: Settle) => Promise<[PayPage, Record<string, Value>]>
  /** Answers a refused preview in place of the usual toast. */
  refused?: (refusal: Refused) => void
}

/** The course of every order form: lines from storage, a preview after each choice, one order, then its payment. */
export function useOrder<Preview extends OrderPreview>(
  kept: Stored<OrderLine[]>,
  plan: OrderPlan<Preview>,
  needsAddress: () => boolean,
) {
  const { query, after, back, isOnTop, push, replace } = usePage()
  const settle = useDeal({ name: '订单', page: 'pages/order/list', query: { status: 0 }, instead: true })
  const goods_list = kept.get() ?? []
  const mch_id = Number(query.mchId) || 0
  const remark = ref('')
  const delivery = useDeliveryAddress((): Address | undefined => [preview.data?.user_address ?? []].flat()[0])

  let newest = 0
  const choices = useOrderChoices(async (chosen): Promise<Preview> => {
    const mine = ++newest
    const list = [{ mch_id, goods_list, use_coupon_list: chosen.use_coupon_list }]
    const { use_score, deduct_currencies } = chosen
    try {
      must(goods_list.length, '请先选择要购买的商品')
      return await plan.preview({ list, user_address_id: delivery.id.value, use_score, deduct_currencies }, query)
    } catch (error) {
      if (mine === newest) fail(error)
      throw error
    }
  })
  const { preview, chosen } = choices

  function fail(error: unknown) {
    if (!goods_list.length) {
      tell(error)
      return void after(0, back)
    }
    if (plan.refused && error instanceof Refused && error.code !== -1) return plan.refused(error)
    const { address_id } = ((error instanceof Refused && error.data) || {}) as { address_id?: number }
    if (address_id) void after(2000, () => replace('pages/user/address/edit', { id: address_id, form: 'submit' }))
  }

  watch([delivery.id, () => plan.preview], () => void preview.reload(), { flush: 'sync' })

  /** The server has agreed to everything that the form shows. */
  const isReady = () => preview.data !== undefined && !preview.loading && !preview.failure

  return {
    preview,
    choices,
    remark,
    address: delivery.address,
    isReady,
    chooseAddress: () => isReady() && void delivery.choose(),
    submit: useAction(async () => {
      if (!isReady()) return
      if (!Number(preview.data!.is_auth_phone))
        return void (await push('pages/public/authorization', { form: 'order' }))
      const user_address_id = delivery.id.value || delivery.address.value?.id
      must(user_address_id || !needsAddress(), '请添加收货地址!')
      const { use_coupon_list, use_score, deduct_currencies } = chosen
      const { sign = '', related_id = '', related_user_id = '' } = query
      const part = { mch_id, goods_list, remark: remark.value, delivery: [{ send_type: 'express' }], use_coupon_list }
      const [page, next] = await plan.submit(
        {
          list: [part],
          user_address_id,
          use_score,
          deduct_currencies,
          sign,
          related_id,
          related_user_id,
          pk_info: contest.share_user_id ? { ...contest } : '',
        },
        query,
        settle,
      )
      // Another form may stand there by now, with lines of its own.
      if (!isOnTop()) return toast('订单已提交，可在待付款中支付')
      kept.remove()
      formAddressId.remove()
      await replace(page, next)
    }),
  }
}
