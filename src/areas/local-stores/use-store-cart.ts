import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { GoodsStatus } from '@/server/cart'
import type { Sku } from '@/server/goods'
import { storeApi, type StoreCartLine, type StoreGoods } from '@/server/store'
import { askMall } from '@/session/request'
import { isLogin } from '@/session/session'
import {
  areSaved,
  type CartLine,
  cartLine,
  orderLine,
  removeFromCart,
  mergeLines,
  saveAndReload,
  removeLines,
  totalOf,
} from '@/shared/cart/cart-lines'
import { usePutIntoCart } from '@/shared/cart/use-put-into-cart'
import { isInStock } from '@/shared/goods/is-in-stock'
import { usePurchase } from '@/shared/goods/use-purchase'
import type { SkuGoods } from '@/shared/goods/use-sku-choice'
import { shopOrderData } from '@/shared/orders/order-data'
import { must, mustKeep, useAction } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { useLoginOffer } from '@/shared/requests/use-login-offer'
import { cover } from '@/shell/cover'
import { confirm, toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

type Line = CartLine<StoreCartLine>

/**
 * SKUs in lists come without attributes. The attribute sheet reads them only if the product has no choice: then they
 * are the first value of the first group. So every SKU can get that value.
 */
function asGoods({ id, use_attr, attr_groups, attr, attr_list = attr ?? [] }: StoreGoods): SkuGoods {
  const group = attr_groups?.[0]
  const attributes = group?.attr_list[0] ? [{ ...group, ...group.attr_list[0] }] : []
  const skus = attr_list.map(sku => ({ ...sku, original_price: '', attr_list: attributes }))
  return { id, use_attr, attr_groups, attr_list: skus }
}

/** In place of a store's id. */
export const ALL_STORES = ''

/** The bag: the cart of one store, or of all stores. */
export function useStoreCart(storeId: number | typeof ALL_STORES) {
  const { push } = usePage()
  const isOpen = ref(false)
  /** The product in the attribute sheet. */
  const chosenGoods = shallowRef<StoreGoods>()
  const lines = ref<Line[]>([])
  // Visitors have no cart, and a request would ask them to log in.
  const load = useLoad(
    async () =>
      isLogin() ? ((await askMall(storeApi.cart, { id: storeId })).list ?? []).filter(({ goods }) => goods) : [],
    { live: true },
  )
  watch(
    () => load.data,
    (list = []) => (lines.value = mergeLines(list.map(cartLine), lines.value)),
  )

  const putIntoCart = usePutIntoCart(load)
  const purchase = usePurchase({
    goods: () => chosenGoods.value && asGoods(chosenGoods.value),
    // Visitors have to log in first.
    allowsPurchase: useLoginOffer(),
  })

  /** The reload after the last addition or removal. The next order waits for it. */
  let cartReload: Promise<void> | undefined

  async function add({ id: attr }: Sku, num: number) {
    const item = { goods_id: chosenGoods.value!.id, attr, num, mch_id: 0 } as const
    ;({ cartReload } = await putIntoCart(item, () => askMall(storeApi.addToCart, item, { loading: true })))
  }

  /** Removes lines once the member has confirmed it. */
  const remove = useAction(async (question: string, unwanted: Line[]) => {
    isOpen.value = false
    if (!(await confirm({ title: '提示', text: question }))) return
    cartReload = removeLines(load, unwanted, removeFromCart)
    await cartReload.finally(cover())
  })

  return reactive({
    load,
    lines,
    isOpen,
    chosenGoods,
    purchase,
    /** Opens the attribute sheet. A product without SKUs can't be bought. */
    choose(goods: StoreGoods) {
      if (!(goods.attr_list ?? goods.attr)?.length) return
      // Resets the attributes when the same product is opened again.
      chosenGoods.value = undefined
      chosenGoods.value = goods
      purchase.choose(add)
    },
    total: computed(() => totalOf(lines.value)),

    step(line: Line, by: 1 | -1) {
      if (line.num + by < 1) return void remove('亲,是否要删除该商品', [line])
      line.num += by
      // At once: the next reload would bring the former quantity back.
      void saveAndReload(load, line)
    },
    clear: () => remove(storeId === ALL_STORES ? '亲,是否要清空购物车.再想想!' : '亲,是否要清空购物车', lines.value),

    settle: useAction(async () => {
      await cartReload?.catch(() => {})
      if (load.failure) await load.reload()
      must(!load.failure, load.failure?.text ?? '')
      must(lines.value.length, '暂无商品结算')
      const soldOut =
        storeId !== ALL_STORES &&
        lines.value.find(({ goods, attrs }) => goods.status === GoodsStatus.gone || !attrs || !isInStock(attrs.stock))
      must(!soldOut, soldOut ? `${soldOut.goods.name} 该商品已下架/售罄!` : '')
      if (!(await areSaved(lines.value))) return
      // An order can only have products of one store.
      if (new Set(lines.value.map(({ store_id }) => store_id)).size > 1) {
        toast('不同门店的商品请分别结算')
        isOpen.value = false
        return void (await push('mch/o2o/cart/index'))
      }
      mustKeep(shopOrderData, lines.value.map(orderLine))
      isOpen.value = false
      await push('mch/o2o/order/sub')
    }),
  })
}

export type StoreCart = ReturnType<typeof useStoreCart>
