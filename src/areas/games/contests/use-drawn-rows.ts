import { ref } from 'vue'
import { usePage } from '@/shell/use-page'

const ROWS_AT_ONCE = 100

/** How many rows of a list to draw. The mall sends all rows at once; scrolling down draws more of them. */
export function useDrawnRows() {
  const drawn = ref(ROWS_AT_ONCE)
  usePage().onBottom(() => (drawn.value += ROWS_AT_ONCE))
  return drawn
}
