import { computed, reactive, ref, watch } from 'vue'
import type { Address } from '@/server/address'
import { type OrderAsk, type OrderLine, type OrderPreview, OrderStatus, type OrderSubmitAsk } from '@/server/order'
import { Refused, showError } from '@/session/request'
import { session } from '@/session/session'
import { useKeptChoices } from '@/shared/forms/use-kept-choices'
import { useDeliveryAddress } from '@/shared/places/use-delivery-address'
import { type Action, must, useAction } from '@/shared/requests/use-action'
import { type Settle, useDeal } from '@/shared/requests/use-deal'
import type { Loading } from '@/shared/requests/use-load'
import type { Value } from '@/shell/address'
import { toast } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import type { Stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { type OrderChoices, type OrderChoiceState, useOrderChoices } from './use-order-choices'

/** The differences between order forms. */
export interface OrderSettings<Preview extends OrderPreview, Choice> {
  /** The goods to order. */
  lines: Stored<OrderLine[]>
  /**
   * What else the buyer chooses in the form, such as the way of delivery. Both requests get it; a change loads a new
   * preview.
   */
  choice: () => Choice
  /** `fields` are those that every order has. */
  preview: (fields: OrderAsk, choice: Choice) => Promise<Preview>
  /** Places the order, with `settle` as the function that sends it. Resolves with the payment page and its query. */
  submit: (fields: OrderSubmitAsk, choice: Choice, settle: Settle) => Promise<[PagePath, Record<string, Value>]>
  /** Whether a phone number and an address are required; both by default. */
  needs?: () => { phoneNumber?: boolean; address?: boolean }
  /** The page that lists orders of this kind. */
  orders?: PagePath
}

export interface OrderState<Preview extends OrderPreview = OrderPreview> {
  preview: Loading<Preview>
  choices: OrderChoiceState
  remark: string
  readonly address: Address | undefined
  /** The newest preview has arrived, so the form can be sent. */
  readonly isReady: boolean
  chooseAddress: () => Promise<void>
  submit: Action<[]>
}

/** Runs an order form: goods from the storage, a preview after each choice, one order, then its payment. */
export function useOrder<Preview extends OrderPreview, Choice>({
  lines,
  choice,
  needs,
  orders = 'pages/order/list',
  ...requests
}: OrderSettings<Preview, Choice>): OrderState<Preview> {
  const { query, after, back, isOnTop, onShow, push, replace } = usePage()
  const settle = useDeal({ name: '订单', page: orders, query: { status: OrderStatus.unpaid }, replacesPage: true })
  const goods_list = lines.get() ?? []
  /** The payment page of the placed order. A later tap opens it, also when it couldn't be loaded the first time. */
  let payment: [PagePath, Record<string, Value>] | undefined
  // Another order form over this one may have stored its own goods: after a reload, this one would show those.
  onShow(() => goods_list.length && !payment && lines.set(goods_list))
  const mch_id = Number(query.mchId) || 0
  const { former, keep } = useKeptChoices<{ remark: string; chosen: OrderChoices }>(
    'order_choices',
    JSON.stringify(goods_list),
  )
  const remark = ref(former?.remark ?? '')
  // For a member without an address, the mall sends [].
  const delivery = useDeliveryAddress(() => preview.data && ([preview.data.user_address ?? []].flat()[0] ?? null), {
    forgetsChoiceOnClose: () => preview.failure?.kind === 'refused',
  })

  let newest = 0
  const choices = useOrderChoices(async (chosen): Promise<Preview> => {
    const turn = ++newest
    const { use_coupon_list, use_score, deduct_currencies } = chosen
    const list = [{ mch_id, goods_list, use_coupon_list }]
    try {
      must(goods_list.length, '请先选择要购买的商品')
      return await requests.preview(
        { list, user_address_id: delivery.chosenId.value, use_score, deduct_currencies },
        choice(),
      )
    } catch (error) {
      if (turn === newest) fail(error)
      throw error
    }
  }, former?.chosen)

  const { preview } = choices
  watch([remark, choices.chosen], () => keep({ remark: remark.value, chosen: choices.chosen }))

  /** The id of the incomplete address that was opened last. */
  let incomplete: number | undefined
  function fail(error: unknown) {
    if (!goods_list.length) {
      showError(error)
      return void after(0, back)
    }
    const { address_id } = ((error instanceof Refused && error.data) || {}) as { address_id?: number }
    if (!address_id || address_id === incomplete) return
    // Opens an incomplete address once, unless the buyer has chosen another one in the meantime. `form` makes the saved
    // address the chosen one.
    incomplete = address_id
    const chosen = delivery.chosenId.value
    void after(2000).then(
      () => delivery.chosenId.value === chosen && push('pages/user/address/edit', { id: address_id, form: 'submit' }),
    )
  }

  watch([delivery.chosenId, choice], () => void preview.reload(), { flush: 'sync' })
  // After a change in the form, the next tap places another order. Coupons and points don't count: the mall itself changes
  // them in the preview once the order has used them.
  watch([remark, delivery.chosenId, choice], () => (payment = undefined))

  /** An address chosen in an earlier order form has to load first, so that the buyer sees where the order goes. */
  const isAddressKnown = () => !delivery.chosenId.value || delivery.address.value !== undefined
  const isReady = computed(() => preview.data !== undefined && !preview.loading && !preview.failure && isAddressKnown())

  const submit = useAction(async () => {
    if (payment) return void (await replace(...payment))
    if (!isReady.value) return
    const { phoneNumber = true, address = true } = needs?.() ?? {}
    if (phoneNumber && !preview.data!.is_auth_phone)
      return void (await push('pages/public/authorization', { form: 'order' }))
    const user_address_id = delivery.address.value?.id
    must(user_address_id || !address, '请添加收货地址!')
    const { use_coupon_list, use_score, deduct_currencies } = choices.chosen
    const { sign = '', related_id = '', related_user_id = '' } = query
    const sellerPart = {
      mch_id,
      goods_list,
      remark: remark.value,
      delivery: [{ send_type: 'express' }],
      use_coupon_list,
    }
    const pk_info = session.contest.get() ?? ('' as const)
    const deductions = { use_score, deduct_currencies }
    const order = { list: [sellerPart], user_address_id, ...deductions, sign, related_id, related_user_id, pk_info }
    payment = await requests.submit(order, choice(), settle)
    // Another order form may be open by now, whose goods are in the same storage.
    if (!isOnTop()) return toast('订单已提交，可在待付款中支付')
    lines.remove()
    await replace(...payment)
  })

  return reactive({
    preview,
    choices,
    remark,
    address: delivery.address,
    isReady,
    chooseAddress: delivery.choose,
    submit,
  }) as OrderState<Preview>
}
