import { reactive, shallowRef, watch, type WatchSource } from 'vue'
import { type Options, Outdated } from '@/session/request'
import { usePage } from '@/shell/use-page'
import { type Failure, failureOf, failureOverOld, lookOut, notFound } from './failure'
import { type Freshness, SLOW, UNSEEN, useFresh } from './use-fresh'

export interface Loading<Data> {
  /** What came last: it stands until something newer is there. */
  data: Data | undefined
  /** It was for another choice, and the answer for this one is slow or lost. */
  isOther?: boolean
  loading: boolean
  failure?: Failure
  /** Asks again. The newest question wins, whatever arrives late. */
  reload: () => Promise<void>
}

export interface Loaded<Data> extends Loading<Data> {
  /** Asks again unseen: a failure changes nothing. */
  look: () => Promise<void>
}

/**
 * One record of the page: asked for at once, when the page is pulled down, and when it shows after something may have
 * changed. `once`: it fills a form, and shall not come over what was typed. `choice`: what the question hangs on; another
 * one asks anew, and the record before doesn't stand in for what is late.
 */
export function useLoad<Data>(
  ask: (options?: Options) => Promise<Data>,
  { once = false, live, choice }: { once?: boolean; choice?: WatchSource } & Freshness = {},
): Loaded<Data> {
  const { onRefresh } = usePage()
  const data = shallowRef<Data>()
  let round = 0
  /** The last question that may have been about something else than those before. */
  let since = 0
  /** The question whose answer stands. */
  let shown = 0
  /** What stands was for another choice. */
  let isFormer = false
  let late: ReturnType<typeof setTimeout>
  const giveUp = () => (state.isOther = isFormer)

  const state = reactive({
    data,
    loading: false,
    reload() {
      since = round + 1
      return askAnew()
    },
    look: () => askAnew(UNSEEN),
  }) as Loaded<Data>

  async function askAnew(options?: Options) {
    const mine = ++round
    noteAsked()
    if (!options) state.loading = true
    const wasEmpty = lookOut()
    try {
      const answer = await ask(options)
      // Asked once more meanwhile: on a slow mall whoever looks away and back would never see any.
      if (mine < since || mine < shown) return
      shown = mine
      data.value = answer
      state.isOther = isFormer = false
      state.failure = answer === undefined ? notFound : undefined
    } catch (error) {
      if (mine !== round || options || error instanceof Outdated) return
      giveUp()
      if (wasEmpty(error)) {
        data.value = undefined
        state.failure = notFound
      } else state.failure = (data.value === undefined || isFormer ? failureOf : failureOverOld)(error)
    } finally {
      if (mine === round) state.loading = false
    }
  }

  const again = () => (once && state.data !== undefined && !state.failure ? undefined : askAnew())
  const noteAsked = useFresh(state, again, { live })
  onRefresh(again)
  if (choice)
    watch(choice, () => {
      isFormer = true
      clearTimeout(late)
      late = setTimeout(giveUp, SLOW)
      void state.reload()
    })
  void state.reload()
  return state
}
