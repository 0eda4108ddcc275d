import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

const ROWS_AT_ONCE = 100

/** How many rows of a list the page shows. The mall sends all rows at once; scrolling down shows more of them. */
export function useGrowingRowLimit() {
  const rowLimit = ref(ROWS_AT_ONCE)
  usePage().onBottom(() => (rowLimit.value += ROWS_AT_ONCE))
  return rowLimit
}
