import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { chainApi, type ChainGoodsRecord, type ChainCartLine } from '@/server/chain'
import type { Sku } from '@/server/goods'
import { askMall } from '@/session/request'
import { isLogin } from '@/session/session'
import { areSaved, mergeLines, saveAndReload, removeLines } from '@/shared/cart/cart-lines'
import { usePutIntoCart } from '@/shared/cart/use-put-into-cart'
import { usePurchase } from '@/shared/goods/use-purchase'
import { must, useAction } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { cover } from '@/shell/cover'
import { DOUBLE_TAP_MS } from '@/shell/double-tap'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isSoldOut, readLines, skuGoods } from './read-goods'

export interface ShownCartLine extends ChainCartLine {
  /** The quantity at the mall. */
  saved: number
  /** Set while the quantity is being sent. Resolves to whether the mall accepted it. */
  saving?: Promise<boolean>
}

/** The member's cart in one chain. */
export function useChainCart(relay_id: number) {
  const { after, push } = usePage()
  const isOpen = ref(false)
  /** The product in the attribute sheet. */
  const goods = shallowRef<ChainGoodsRecord>()
  /** The sheet is for choosing attributes; otherwise it describes the product. */
  const isChoosing = ref(false)
  const lines = ref<ShownCartLine[]>([])
  // Visitors have no cart, and aren't asked to log in for reading.
  const load = useLoad(async () => (isLogin() ? readLines((await askMall(chainApi.cart, { relay_id })).list) : []))
  watch(
    () => load.data,
    (list = []) => {
      const newLines = list.map((line): ShownCartLine => ({ ...line, saved: line.num }))
      lines.value = mergeLines(newLines, lines.value)
    },
  )
  // The stock may have changed since the cart was loaded.
  watch(isOpen, () => void (isOpen.value && load.reload()))

  const putIntoCart = usePutIntoCart(load, '加入购物车成功')

  const purchase = usePurchase({ goods: () => goods.value && skuGoods(goods.value), staysOpen: true })
  const send = (line: { goods_id: number; attr: number; num: number }) =>
    askMall(chainApi.modifyCart, [{ ...line, relay_id }])

  /** Whether a quantity exceeds the limit or the stock. Shows the allowed quantity in a toast. */
  const isTooMany = (wanted: number, limit: number, stock: number) => {
    const maximum = limit ? Math.min(limit, stock) : stock
    if (wanted > maximum) toast(`该商品最多添加${maximum}个`)
    return wanted > maximum
  }

  /** Changes a line's quantity by one. Below the minimum quantity the line is removed. */
  function step(line: ShownCartLine, change: 1 | -1) {
    const minimum = Math.max(1, line.minimum_num)
    const wanted = change > 0 ? Math.max(minimum, line.num + 1) : line.num > minimum ? line.num - 1 : 0
    if (change > 0 && isTooMany(wanted, line.restriction_num, line.attrs.stock)) return
    line.num = wanted
    void saveAndReload(load, line, change > 0 ? '加入购物车成功' : '', async request => {
      await send(request)
      if (!request.num && !line.num) lines.value = lines.value.filter(({ id }) => id !== line.id)
    })
  }

  const add = useAction(async ({ minimum_num, goods: product }: ChainGoodsRecord, sku: Pick<Sku, 'id'>) => {
    // The last addition may have been this product: then it gets one more piece, not its minimum.
    if (load.loading) await load.reload().finally(cover())
    const existingLine = lines.value.find(({ attr_id }) => attr_id === sku.id)
    if (existingLine) return step(existingLine, 1)
    const num = Math.max(1, minimum_num)
    const line = { goods_id: product!.id, attr: sku.id, num }
    await putIntoCart(line, () => askMall(chainApi.addToCart, { ...line, relay_id }, { loading: true }))
  })

  const valid = computed(() => lines.value.filter(line => !isSoldOut(line)))
  const soldOut = computed(() => lines.value.filter(isSoldOut))

  return reactive({
    load,
    lines,
    valid,
    soldOut,
    /** Whether the cart sheet is open. */
    isOpen,
    goods,
    isChoosing,
    purchase,
    step,
    add,
    lineOf: (goodsId: number) => lines.value.find(({ goods_id }) => goods_id === goodsId),

    show(product: ChainGoodsRecord, chooses = false) {
      isChoosing.value = chooses
      // Another product: the choice begins with the first values again.
      goods.value = undefined
      goods.value = product
      // The sheet stays open, so the pause keeps a double tap from adding two.
      purchase.choose(sku => Promise.all([add(product, sku), after(DOUBLE_TAP_MS)]))
    },

    clear: useAction((removed: ShownCartLine[]) =>
      removeLines(load, removed, lines =>
        // The mall accepts one line for each request.
        Promise.all(lines.map(({ goods_id, attr_id: attr }) => send({ goods_id, attr, num: 0 }))),
      ).finally(cover()),
    ),

    settle: useAction(async () => {
      if (!(await areSaved(lines.value))) return
      await load.reload()
      must(!load.failure, load.failure?.text ?? '')
      must(valid.value.length, lines.value.length ? '购物车中的商品已售罄' : '请添加商品到购物车中')
      isOpen.value = false
      await push('plugins3/Solitaire/settlement/settlement', { relayId: relay_id })
    }),
  })
}

export type ChainCart = ReturnType<typeof useChainCart>
