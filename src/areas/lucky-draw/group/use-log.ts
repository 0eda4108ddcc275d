import { shallowRef } from 'vue'
import { groupDrawApi, type DrawLog } from '@/server/group-draw'
import { askMall } from '@/session/request'
import { usePagedList } from '@/shared/requests/use-paged-list'

/**
 * The draws that a member has joined, with the numbers of waiting, won and lost ones. `size`: the rows in each answer, which
 * one page asks for as `pagesize` and another as `limit`.
 */
export function useLog(size: { pagesize: number } | { limit: number }) {
  const log = shallowRef<DrawLog>()
  const orders = usePagedList(
    async page => {
      log.value = await askMall(groupDrawApi.log, { page, ...size })
      return log.value
    },
    { live: true },
  )
  const figures = (names: readonly [waiting: string, won: string, lost: string]) => {
    const { join_num = 0, success_num = 0, fail_num = 0 } = log.value ?? {}
    return [join_num, success_num, fail_num].map((value, index) => ({
      name: names[index]!,
      value: log.value ? value : '--',
    }))
  }
  return { orders, figures }
}
