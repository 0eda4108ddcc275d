import { computed, shallowRef } from 'vue'
import { isLogin } from '@/session/session'
import { usePage } from '@/shell/use-page'

/**
 * What a block lists: the rows that its settings bring, else what the mall answers. That question is put for members
 * only, so that nobody is asked to log in for something they never tapped.
 */
export function useBlockList<Row>(given: () => Row[] | undefined, ask: () => Promise<Row[]>) {
  const heard = shallowRef<Row[]>([])
  usePage().onShow(async () => {
    if (given() || heard.value.length || !isLogin()) return
    heard.value = await ask().catch(() => [])
  })
  return computed(() => given() ?? heard.value)
}
