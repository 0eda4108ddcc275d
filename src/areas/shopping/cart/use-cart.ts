import { computed, reactive, ref, watch } from 'vue'
import { cartApi, type CartItem } from '@/server/cart'
import { askMall } from '@/session/request'
import {
  areSaved,
  type CartLine,
  cartLine,
  unavailableReason,
  mayBuy,
  mayNotBuyReason,
  orderLine,
  removeFromCart,
  mergeLines,
  saveAndReload,
  stepQuantity,
  removeLines,
  totalOf,
} from '@/shared/cart/cart-lines'
import { useSelection } from '@/shared/cart/use-selection'
import { isWholeNumber } from '@/shared/forms/checks'
import { orderData } from '@/shared/orders/order-data'
import { mustKeep, useAction } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { confirm, toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** The member's cart. Each change is sent at once, and undone if the mall refuses it. */
export function useCart() {
  const { onHide, push } = usePage()
  const load = useLoad(() => askMall(cartApi.list), { live: true })
  const lines = ref<CartLine[]>([])
  /** Lines whose product is off the shelf or sold out. */
  const invalid = ref<CartItem[]>([])
  /** The merchant of the first line; the order form gets it. */
  const mchId = ref<number>()
  const { chosen, isAll, ...selectionActions } = useSelection(() => lines.value)
  const editing = ref(false)

  watch(
    () => load.data?.list,
    (list = []) => {
      // Lines without a product are left out.
      const items = list.filter(({ goods }) => goods)
      if (items[0]) mchId.value = items[0].mch_id
      const available = items.filter(item => !unavailableReason(item)).map(cartLine)
      lines.value = mergeLines(available, lines.value)
      invalid.value = items.filter(unavailableReason)
      // Lines that are gone lose their choice, and so do those of a shop that has closed: a tap couldn't unselect them. The
      // others may have been chosen during the reload.
      selectionActions.dropMissing()
      if (!editing.value) selectionActions.remove(lines.value.filter(line => !mayBuy(line)))
    },
  )
  onHide(() => (editing.value = false))

  const selection = computed(() => chosen.value.map(id => lines.value.find(({ cart_id }) => cart_id === id)!))

  const remove = useAction(async () => {
    const removed = selection.value
    if (!removed.length) return
    await removeLines(load, removed, removeFromCart)
    // Lines that were chosen meanwhile stay chosen.
    selectionActions.remove(removed)
    toast('删除成功')
  })

  return reactive({
    load,
    lines,
    invalid,
    selection,
    isAll,
    editing,
    total: computed(() => totalOf(selection.value)),
    isChosen: selectionActions.isChosen,

    toggle(line: CartLine) {
      if (!editing.value && !mayBuy(line)) return toast(mayNotBuyReason(line))
      selectionActions.toggle(line)
    },
    toggleAll: () => selectionActions.toggleAll(lines.value.filter(line => editing.value || mayBuy(line))),
    toggleEditing() {
      editing.value = !editing.value
      // Lines that the member may not buy are chosen for deleting only.
      if (!editing.value) chosen.value = selection.value.filter(mayBuy).map(({ cart_id }) => cart_id)
    },

    step(line: CartLine, change: 1 | -1) {
      if (stepQuantity(line, change, '商品数量最少为1件哦~'))
        void saveAndReload(load, line, change > 0 ? '添加成功' : '减少成功')
    },
    setQuantity({ cart_id }: CartLine, text: string) {
      // The cart may have been reloaded since the dialog opened.
      const line = lines.value.find(current => current.cart_id === cart_id)
      if (!line) return
      if (!isWholeNumber(text) || Number(text) < 1) return toast('您输入的数量不对')
      if (Number(text) > line.attrs!.stock) return toast('该宝贝不能购买更多')
      line.num = Number(text)
      void saveAndReload(load, line, '更改成功')
    },

    remove,
    clearInvalid: useAction(async () => {
      if (!(await confirm({ text: '确定清空失效宝贝吗？' }))) return
      const removed = invalid.value
      invalid.value = []
      try {
        await removeLines(load, removed, removeFromCart)
        toast('更改成功')
      } catch (error) {
        invalid.value = removed
        throw error
      }
    }),

    checkOut: useAction(async () => {
      if (!selection.value.length || !(await areSaved(selection.value))) return
      mustKeep(orderData, selection.value.map(orderLine))
      await push('pages/order/submit', { mchId: mchId.value })
    }),
  })
}
