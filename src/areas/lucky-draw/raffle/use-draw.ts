import { raffleApi } from '@/server/raffle'
import { askMall } from '@/session/request'
import { useAction } from '@/shared/requests/use-action'
import type { Loaded } from '@/shared/requests/use-load'
import { usePolling } from '@/shared/requests/use-polling'

/**
 * Asks the mall to draw when the time is up, and loads the record again until it no longer `isWaiting`. The phones of all
 * participants ask at the same moment, so the result may take a while.
 */
export function useDraw(
  id: number,
  record: Loaded<unknown>,
  isWaiting: () => boolean,
  onFailure: (error: unknown) => void = () => {},
) {
  let isAsked = false
  usePolling(record, 5000, () => isAsked && isWaiting())

  return useAction(async () => {
    isAsked = true
    // In the background, so that visitors aren't asked to log in.
    await askMall(raffleApi.draw, { id }, { background: true }).catch(onFailure)
    await record.reload()
  })
}
