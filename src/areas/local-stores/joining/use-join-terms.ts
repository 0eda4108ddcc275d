import { storeApi, type StoreJoinInfo } from '@/server/store'
import { askMall } from '@/session/request'
import { unlessRefused } from '@/shared/requests/refusals'
import { useLoad } from '@/shared/requests/use-load'

/** The conditions for opening a store: the last ones that the mall has told, null if it has refused from the start. */
export function useJoinTerms() {
  const terms = useLoad(async (): Promise<StoreJoinInfo | null> => {
    const answer = await unlessRefused(askMall(storeApi.joinTerms))
    return answer?.data ?? terms.data ?? null
  })
  return terms
}
