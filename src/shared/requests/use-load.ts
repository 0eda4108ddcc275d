import { reactive, shallowRef, watch, type WatchSource } from 'vue'
import { type Options, Outdated } from '@/session/request'
import { usePage } from '@/shell/use-page'
import { type Failure, failureOf, failureOverOld, watchForEmptyAnswer, notFound } from './failure'
import { type Freshness, OLD_DATA_MS, IN_BACKGROUND, useFresh } from './use-fresh'

export interface Loading<Data> {
  /** The last answer, kept until the next one arrives. */
  data: Data | undefined
  /** `data` belongs to the previous `choice`; the answer for the current one is slow or lost. */
  isOfFormerChoice?: boolean
  loading: boolean
  failure?: Failure
  /** Asks again. Older answers that arrive later are dropped. */
  reload: () => Promise<void>
}

export interface Loaded<Data> extends Loading<Data> {
  /** Asks again in the background: a failure changes nothing that is shown. */
  reloadQuietly: () => Promise<void>
}

/**
 * Loads a record: at once, when the page is pulled down, and when it shows after a change. `once`: loads only until there
 * is an answer. `fill`: writes that one answer into a form, where a later one would replace what was typed. `choice`: the
 * tab or filter that the request depends on; a change loads again, and the previous record disappears if that takes long.
 */
export function useLoad<Data>(
  ask: (options?: Options) => Promise<Data>,
  {
    fill,
    once = Boolean(fill),
    live,
    choice,
  }: { fill?: (answer: Data) => void; once?: boolean; choice?: WatchSource } & Freshness = {},
): Loaded<Data> {
  const { isOnTop, onRefresh } = usePage()
  const data = shallowRef<Data>()
  /** The number of the newest request. */
  let newest = 0
  /** The first request since the last `reload()`: answers to earlier ones are dropped. */
  let firstValid = 0
  /** The request whose answer is shown. */
  let shown = 0
  /** The data belongs to the previous choice. */
  let isFormer = false
  let slowTimer: ReturnType<typeof setTimeout>
  /** One answer is enough, and has come since the last `reload()`. */
  const isFilled = () => once && data.value !== undefined && shown >= firstValid
  /** Lets the page hide data of the previous choice. */
  const markFormer = () => (state.isOfFormerChoice = isFormer)

  const state = reactive({
    data,
    loading: false,
    reload() {
      firstValid = newest + 1
      return askAnew()
    },
    reloadQuietly: () => askAnew(IN_BACKGROUND),
  }) as Loaded<Data>

  /** `options` are given only for a request in the background. */
  async function askAnew(options?: Options) {
    const turn = ++newest
    noteAsked()
    if (!options) state.loading = true
    const isFromEmptyAnswer = watchForEmptyAnswer()
    try {
      const answer = await ask(options)
      // An answer counts although a newer request is under way: on a slow mall, none would ever be shown otherwise.
      if (turn < firstValid || turn < shown || isFilled()) return
      if (answer !== undefined) fill?.(answer)
      shown = turn
      data.value = answer
      state.isOfFormerChoice = isFormer = false
      state.failure = answer === undefined ? notFound : undefined
    } catch (error) {
      // `Outdated`: another member has logged in, or another page is in front.
      if (turn !== newest || isFilled() || (options && data.value !== undefined) || error instanceof Outdated) return
      markFormer()
      // The answer had no data, but the page tried to read a field of it.
      if (isFromEmptyAnswer(error)) {
        data.value = undefined
        state.failure = notFound
      } else state.failure = (data.value === undefined || isFormer ? failureOf : failureOverOld)(error, isOnTop())
    } finally {
      if (turn === newest || isFilled()) state.loading = false
    }
  }

  const reloadUnlessFilled = () => (once && state.data !== undefined && !state.failure ? undefined : askAnew())
  const noteAsked = useFresh(state, reloadUnlessFilled, { live })
  onRefresh(reloadUnlessFilled)
  if (choice)
    watch(choice, () => {
      isFormer = true
      clearTimeout(slowTimer)
      slowTimer = setTimeout(markFormer, OLD_DATA_MS)
      void state.reload()
    })
  void state.reload()
  return state
}
