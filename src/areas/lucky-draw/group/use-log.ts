import { shallowRef } from 'vue'
import { groupDrawApi, type LuckyLog } from '@/server/group-draw'
import { post } from '@/session/request'
import { usePagedList } from '@/shared/requests/use-paged-list'

/** What a member has joined, and how often it waits, was drawn, or not. */
export function useLog(size: { pagesize: number } | { limit: number }) {
  const log = shallowRef<LuckyLog>()
  const orders = usePagedList(
    async page => {
      log.value = await post(groupDrawApi.log, { page, ...size })
      return log.value
    },
    { live: true },
  )
  const figures = (names: readonly [waiting: string, drawn: string, not: string]) => {
    const { join_num = 0, success_num = 0, fail_num = 0 } = log.value ?? {}
    return [join_num, success_num, fail_num].map((value, at) => ({ name: names[at]!, value: log.value ? value : '--' }))
  }
  return { orders, figures }
}
