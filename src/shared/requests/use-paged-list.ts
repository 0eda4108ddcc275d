import { isRef, reactive, type Ref, shallowRef, toValue, watch } from 'vue'
import type { PageOf } from '@/server/endpoint'
import { type Options, Outdated, Unanswered } from '@/session/request'
import { usePage } from '@/shell/use-page'
import { recordOf } from './as-rows'
import { type Failure, failureOf, failureOverOld, lookOut } from './failure'
import { type Freshness, SLOW, UNSEEN, useFresh } from './use-fresh'

export interface PagedList<Row> {
  rows: Row[]
  loading: boolean
  /** The last page has arrived. */
  ended: boolean
  failure?: Failure
  /** Loads the next page: one at a time, and a failed one again. */
  more: () => Promise<void>
  /** Asks again for all that is shown, which stands and keeps its place until the answer is there. */
  reload: () => Promise<void>
  /** The same unseen: a failure changes nothing. */
  look: () => Promise<void>
  /** Asks again for the first page alone. */
  restart: () => Promise<void>
}

/** A page of rows; false where nothing is to be asked now. */
type Question<Row> = Promise<PageOf<Row>> | false

type Source<Value> = Ref<Value> | (() => Value)

/** So many rows fill a screen. */
const SCREENFUL = 10
/** Pages that are renewed at the same time. A browser sends six requests at once, and the next page needs some. */
const AT_ONCE = 3

/**
 * Rows that come page by page: at once, at the end of the page, when it is pulled down, and anew when it shows after
 * something may have changed. Another `filter` starts over; while it is undefined the list waits for it.
 */
export function usePagedList<Row>(
  ask: (page: number, filter?: undefined, options?: Options) => Question<Row>,
  freshness?: Freshness,
): PagedList<Row>
export function usePagedList<Row, Filter>(
  ask: (page: number, filter: Filter, options?: Options) => Question<Row>,
  filter: Source<Filter | undefined>,
  freshness?: Freshness,
): PagedList<Row>
export function usePagedList<Row, Filter>(
  ask: (page: number, filter: Filter, options?: Options) => Question<Row>,
  first?: Source<Filter | undefined> | Freshness,
  second?: Freshness,
): PagedList<Row> {
  const [filter, freshness] = isRef(first) || typeof first === 'function' ? [first, second] : [undefined, first]
  const { onBottom, onRefresh } = usePage()
  const rows = shallowRef<Row[]>([])
  let round = 0
  /** The first question with this filter. */
  let since = 0
  let page = 0
  /** The page that came last, as it came. */
  let latest: readonly Row[] = []
  /** What stands is older than the mall's: it could not be renewed. */
  let isOld = false

  /** Asks for pages and shows them together with those `before`. */
  async function load(pages: number[], before: Row[], options?: Options) {
    const mine = round
    const chosen = toValue(filter)
    if (filter && chosen === undefined) return
    const askFrom = (from: number) =>
      pages.slice(from, from + AT_ONCE).map(next => ask(next, chosen as Filter, options))
    let questions = askFrom(0)
    if (questions.includes(false)) return
    // Those that stand before a further page are as old as they were.
    if (pages[0] === 1) noteAsked()
    if (!options) list.loading = true
    const wasEmpty = lookOut()
    /** Of many answers one is soon lost: that alone doesn't cost the others. */
    const orOnceMore = (answer: Promise<PageOf<Row>>, next: number) =>
      pages.length === 1
        ? answer
        : answer.catch((error: unknown) => {
            if (!(error instanceof Unanswered)) throw error
            return ask(next, chosen as Filter, options) as Promise<PageOf<Row>>
          })
    try {
      const replies: PageOf<Row>[] = []
      while (replies.length < pages.length) {
        if (replies.length) questions = askFrom(replies.length)
        if (questions.includes(false)) return
        const answers = questions as Promise<PageOf<Row>>[]
        const arrived = await Promise.all(answers.map((answer, at) => orOnceMore(answer, pages[replies.length + at]!)))
        // Asked once more meanwhile: until that is answered this is better than nothing.
        if (mine !== round && (page || mine < since)) return
        replies.push(...arrived)
      }
      page = pages.at(-1)!
      const last = replies.at(-1)
      const count = last?.page_count ?? last?.pagination?.page_count
      const total = last?.pagination?.total_count ?? last?.pagination?.totalCount
      const isCounted = count !== undefined || total !== undefined
      if (!isCounted && before.length && last?.list?.length && isSame(last.list, latest)) {
        // This mall has no pages, and gives all rows again.
        page = pages[0]! - 1
        list.ended = true
        list.failure = undefined
        return
      }
      latest = last?.list ?? []
      rows.value = join([before, ...replies.map(reply => reply?.list || [])])
      list.ended =
        !last?.list?.length || (count !== undefined ? page >= count : total !== undefined && rows.value.length >= total)
      list.failure = undefined
      isOld = false
      // This mall doesn't say whether there is more: nobody can scroll to the end of a list that is this short.
      const isLonger = rows.value.length > before.length
      if (mine === round && !isCounted && !list.ended && isLonger && rows.value.length < SCREENFUL)
        await load([page + 1], rows.value)
    } catch (error) {
      if (mine !== round || options || error instanceof Outdated) return
      // The page wanted to know more than the rows, and there is nothing at all.
      if (wasEmpty(error)) {
        rows.value = before
        list.ended = true
        list.failure = undefined
        return
      }
      isOld ||= pages[0] === 1
      list.failure = (isOld && page && rows.value.length ? failureOverOld : failureOf)(error)
    } finally {
      if (mine === round) list.loading = false
    }
  }

  const again = (pages: number, options?: Options) => {
    round++
    return load(
      Array.from({ length: Math.max(1, pages) }, (_, at) => at + 1),
      [],
      options,
    )
  }

  const list = reactive({
    rows,
    loading: false,
    ended: false,
    more: async () => {
      if (list.loading) return
      if (isOld) await list.reload()
      else if (!list.ended) await load([page + 1], rows.value)
    },
    reload: () => again(page),
    look: () => again(page, UNSEEN),
    restart: () => again(1),
  }) as PagedList<Row>

  const noteAsked = useFresh(list, list.reload, freshness)
  onBottom(list.more)
  onRefresh(list.restart)

  async function startOver() {
    page = 0
    since = round + 1
    list.ended = false
    list.loading = false
    list.failure = undefined
    const answer = again(1)
    const mine = round
    const empty = () => mine === round && page === 0 && (rows.value = [])
    const late = setTimeout(empty, SLOW)
    await answer
    clearTimeout(late)
    empty()
  }
  if (filter) watch(() => JSON.stringify(toValue(filter)), startOver)
  void again(1)
  return list
}

const textOf = (row: unknown) => JSON.stringify(recordOf.get(row as object) ?? row)
const isSame = (rows: readonly unknown[], others: readonly unknown[]) =>
  rows.map(textOf).join() === others.map(textOf).join()

/** Puts pages together. When rows have moved at the mall meanwhile, the end of one page comes again with the next. */
function join<Row>(pages: Row[][]): Row[] {
  const shown = new Set<string>()
  return pages.flat().filter(row => {
    const record = (recordOf.get(row as object) ?? row) as { id?: unknown } | null
    if (!record?.id) return true
    const text = JSON.stringify(record)
    return !shown.has(text) && shown.add(text)
  })
}
