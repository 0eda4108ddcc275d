import { raffleApi } from '@/server/raffle'
import { get } from '@/session/request'
import { useAction } from '@/shared/requests/use-action'

/** When time is up the mall is asked to draw; whatever it answers, the page shows how things stand `then`. */
export const useDraw = (id: () => number, then: (failure?: unknown) => unknown) =>
  useAction(async () => {
    // A visitor looks on, too: nobody has to log in for it.
    const failure = await get(raffleApi.draw, { id: id() }, { background: true }).then(
      () => undefined,
      (error: unknown) => error,
    )
    await then(failure)
  })
