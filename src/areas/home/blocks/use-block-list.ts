import { computed, shallowRef } from 'vue'
import { usePage } from '@/shell/use-page'

/** What a block lists: the rows that its settings bring, else what the mall answers; it is asked in the background. */
export function useBlockList<Row>(given: () => Row[] | undefined, ask: () => Promise<Row[]>) {
  const heard = shallowRef<Row[]>([])
  const rows = computed(() => (given()?.length ? given()! : heard.value))
  usePage().onShow(async () => {
    if (!rows.value.length) heard.value = await ask().catch(() => [])
  })
  return rows
}
