import { type Ref, ref, watch } from 'vue'
import { BlockType, type DeliveryType } from '@/server/chain'
import { type ChainBlockFields, type ChainGoodsFields, ChainKind, type GoodsPicture } from '@/server/chain-goods'
import type { Amount } from '@/server/endpoint'
import type { PickupPoint } from '@/server/pickup-point'
import type { SupplierOffer, SupplierSku } from '@/server/supplier-offer'
import { confirm } from '@/shell/feedback'
import { storedInTab } from '@/shell/storage'

export interface DeliveryChoice {
  byCourier: boolean
  byPickup: boolean
  /** The pickup point. */
  point?: Pick<PickupPoint, 'id' | 'name'>
  /** The delivery type that buyers see first. 0: none. */
  defaultType: 0 | DeliveryType
  /** Kept from the published chain, since the editor has no field for it. */
  postage?: string
  /** The sum from which on delivery is free; kept like `postage`. */
  freeFrom?: string
}

/** A supplier's SKU with the organiser's price and stock. */
export interface DraftSku {
  supplied: SupplierSku
  price: string
  stock: string
}

export type DraftGoods = ChainGoodsFields & { /** Only of a supplier's product. */ skus?: DraftSku[] }

/** The description page's `index` for a published product, which belongs to no draft. */
export const PUBLISHED_GOODS = -1

export interface ChainDraft {
  /** Absent for a new chain. */
  id?: number
  /** Publishing was tried: the chain may exist. */
  isSent?: boolean
  title: string
  blocks: ChainBlockFields[]
  kind: ChainKind
  goods: DraftGoods[]
  /** The published chain's latest values on the server; products by id. */
  serverValues?: { end: string; goods: Record<number, Pick<DraftGoods, 'stock' | 'minimum_num'>> }
  /** The supplier's offer. `roleId`: the supplier's role at the mall, from the link that opened the offer. */
  offer?: Omit<SupplierOffer, 'goods' | 'introduce'> & { roleId: number }
  delivery?: DeliveryChoice
  /** As "2026-12-23 07:35". */
  start: string
  end: string
}

/** A sort number that no other row has; also used as the row's key. */
export const nextSort = (rows: { sort: number }[]) => Math.max(0, ...rows.map(({ sort }) => sort)) + 1

/** A picture that has no id at the mall yet. */
export const newPicture = (pic_url: string): GoodsPicture => ({ id: 0, pic_url })

/** A blank product: on sale (`status`), with one SKU (`use_attr`), and without a limit for each buyer. */
export const emptyGoods = (sort = 1): ChainGoodsFields => ({
  name: '',
  detail: '',
  pic_url: [],
  video_url: '',
  use_attr: 0,
  attr_default_name: '',
  price: '',
  stock: '',
  status: 1,
  unit: '',
  cost_price: '',
  minimum_num: '',
  restriction_status: '0',
  restriction_num: '',
  original_price: '',
  sort,
})

export const emptyDraft = (): ChainDraft => ({
  title: '',
  // If the first text became a block only once it is typed, the keyboard would close, and a reload would lose it.
  blocks: [{ type: BlockType.text, content: '', sort: 1 }],
  kind: ChainKind.ownGoods,
  goods: [emptyGoods()],
  start: '',
  end: '',
})

const storedDraft = storedInTab<ChainDraft>('chain-editor-draft')
/** The draft before anything was filled in: a copy, a published chain or a supplier's offer. */
const storedStart = storedInTab<ChainDraft>('chain-editor-start')
const current = ref<ChainDraft>()
watch(current, draft => draft && storedDraft.set(draft), { deep: true, flush: 'sync' })

/** The draft of the chain being edited. The editor shares it with its side pages, and it survives a page reload. */
export function useDraft(): Ref<ChainDraft | undefined> {
  current.value ??= storedDraft.get()
  return current
}

/** Runs when the editor closes. With `keep`, the draft is there when it opens again. */
export function closeDraft({ keep }: { keep: boolean }) {
  current.value = undefined
  if (keep) return
  storedDraft.remove()
  storedStart.remove()
}

const valuesIn = (value: unknown): unknown[] =>
  value && typeof value === 'object' ? Object.values(value).flatMap(valuesIn) : [value]

/** The texts that were filled in, also on the side pages and before a reload. Numbers only say where a row stands. */
export function filledValues() {
  const former = new Set(valuesIn(storedStart.get() ?? emptyDraft()))
  return valuesIn(current.value).filter(value => typeof value === 'string' && !former.has(value))
}

const isFilledIn = (draft: ChainDraft) => {
  const { id: _, ...fields } = draft
  return JSON.stringify(fields) !== JSON.stringify(emptyDraft())
}

/** Replaces the draft, after a question if something was filled in. False if the member keeps the old one. */
export async function startDraft(draft: ChainDraft): Promise<boolean> {
  const previous = useDraft().value
  if (previous && isFilledIn(previous) && !(await confirm({ text: '已填写的接龙内容将被替换，是否继续？' })))
    return false
  current.value = draft
  storedStart.set(draft)
  return true
}

/** An amount without the commas of "1,300.00", for fields and requests. Empty if it is missing. */
export const plainAmount = (amount: Amount | undefined) => String(amount ?? '').replaceAll(',', '')

export const deliveryText = ({ byCourier, byPickup }: DeliveryChoice) =>
  [byCourier && '快递', byPickup && '自提'].filter(Boolean).join('/') || '无需物流'
