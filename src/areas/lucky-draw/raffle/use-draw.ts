import { raffleApi } from '@/server/raffle'
import { get } from '@/session/request'
import { useAction } from '@/shared/requests/use-action'

/** Asks the mall to draw when the time is up. `then` runs whatever the answer is. */
export const useDraw = (id: () => number, then: (failure?: unknown) => unknown) =>
  useAction(async () => {
    // In the background, so that visitors aren't asked to log in.
    const failure = await get(raffleApi.draw, { id: id() }, { background: true }).then(
      () => undefined,
      (error: unknown) => error,
    )
    await then(failure)
  })
