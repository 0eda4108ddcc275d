import { computed, shallowRef } from 'vue'
import { usePage } from '@/shell/use-page'

/** The rows of a block: those in its settings, else rows that are loaded in the background. */
export function useBlockList<Row>(given: () => Row[] | undefined, ask: () => Promise<Row[]>) {
  const loaded = shallowRef<Row[]>([])
  const rows = computed(() => (given()?.length ? given()! : loaded.value))
  usePage().onShow(async () => {
    if (!rows.value.length) loaded.value = await ask().catch(() => [])
  })
  return rows
}
