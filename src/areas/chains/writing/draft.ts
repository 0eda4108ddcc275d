import { type Ref, ref, watch } from 'vue'
import type { GroupCallActivity, SuppliedKind } from '@/server/group-call'
import type { PickupPoint } from '@/server/pickup-point'
import type { ChainGoodsFields, WrittenBlock } from '@/server/chain-goods'
import { confirm } from '@/shell/feedback'
import { storedInTab } from '@/shell/storage'

export interface DeliveryChoice {
  byCourier: boolean
  fetched: boolean
  /** Where it is fetched. */
  point?: Pick<PickupPoint, 'id' | 'name'>
  /** What the checkout begins with: 1 the courier, 2 fetching, 0 neither. */
  first: 0 | 1 | 2
  /** Of a chain that stands: the editor doesn't ask for it, and must not make it free. */
  postage?: string
  freeFrom?: string
}

/** One kind of a supplier's goods, with what the writer asks for it. */
export interface OfferedKind {
  of: SuppliedKind
  price: string
  stock: string
}

/** Of a supplier's goods the writer says how they are sold. */
export type DraftGoods = ChainGoodsFields & { kinds?: OfferedKind[] }

export interface ChainDraft {
  /** The chain that is changed; absent for a new one. */
  id?: number
  /** Sent as a new chain, without an answer yet. */
  isSent?: boolean
  title: string
  blocks: WrittenBlock[]
  /** The member's own goods, goods of the mall, or a supplier's. */
  kind: 'relay' | 'goods' | 'group_call'
  goods: DraftGoods[]
  /** Of a chain that stands: what the mall has said last, its goods by their number. */
  found?: { end: string; goods: Record<number, Pick<DraftGoods, 'stock' | 'minimum_num'>> }
  /** The supplier's offer, and who called for it. */
  call?: Omit<GroupCallActivity, 'goods' | 'introduce'> & { role: number }
  delivery?: DeliveryChoice
  /** "2026-12-23 07:35" */
  start: string
  end: string
}

/** A number that no other row of the list has: it tells them apart while they move. */
export const nextSort = (rows: { sort: number }[]) => Math.max(0, ...rows.map(({ sort }) => sort)) + 1

export const ownGoods = (sort = 1): ChainGoodsFields => ({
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
  blocks: [{ type: 4, content: '', sort: 1 }],
  kind: 'relay',
  goods: [ownGoods()],
  start: '',
  end: '',
})

const place = storedInTab<ChainDraft>('chain-draft')
const current = ref<ChainDraft>()
watch(current, draft => draft && place.set(draft), { deep: true, flush: 'sync' })

/** The chain that is being written: the editor and its side pages share it, and it outlives a reload. */
export function useDraft(): Ref<ChainDraft | undefined> {
  current.value ??= place.get()
  return current
}

/** The editor has closed. What was left by going back isn't wanted any more; else it is there when the editor opens again. */
export function closeDraft({ keep }: { keep: boolean }) {
  current.value = undefined
  if (!keep) place.remove()
}

const isBegun = (draft: ChainDraft) => {
  const { id: _, ...texts } = draft
  return JSON.stringify(texts) !== JSON.stringify(emptyDraft())
}

/** Puts another chain into the editor, which opens or shows with it next. False when the member keeps what stands there. */
export async function startDraft(draft: ChainDraft): Promise<boolean> {
  const before = useDraft().value
  if (before && isBegun(before) && !(await confirm({ text: '已填写的接龙内容将被替换，是否继续？' }))) return false
  current.value = draft
  return true
}

export const deliveryText = ({ byCourier, fetched }: DeliveryChoice) =>
  [byCourier && '快递', fetched && '自提'].filter(Boolean).join('/') || '无需物流'
