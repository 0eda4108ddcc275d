import { isRef, nextTick, reactive, type Ref, shallowRef, toValue, watch } from 'vue'
import type { PageOf } from '@/server/endpoint'
import { type Options, Outdated, Unanswered } from '@/session/request'
import { rememberButtons } from '@/shell/double-tap'
import { usePage } from '@/shell/use-page'
import { recordOf } from './as-rows'
import { type Failure, failureOf, failureOverOld, watchForEmptyAnswer } from './failure'
import { type Freshness, OLD_DATA_MS, IN_BACKGROUND, useFresh } from './use-fresh'

export interface PagedList<Row> {
  rows: Row[]
  loading: boolean
  /** The last page has arrived. */
  ended: boolean
  failure?: Failure
  /** Loads the next page, or a failed one again. */
  more: () => Promise<void>
  /** Loads all shown pages again. The rows stay until the answers are there. */
  reload: () => Promise<void>
  /** Reloads in the background: a failure changes nothing. */
  reloadQuietly: () => Promise<void>
  /** Loads the first page alone. */
  restart: () => Promise<void>
}

/** A page of rows, or false when there is nothing to ask for. */
type Question<Row> = Promise<PageOf<Row>> | false

type Source<Value> = Ref<Value> | (() => Value)

/** Rows that fill a screen. */
const SCREENFUL = 10
/** Pages that reload at the same time. Browsers send six requests at once, and a page that opens needs some of them. */
const AT_ONCE = 3

/**
 * Loads rows page by page: the first at once, the next ones at the bottom of the page. Reloads when the page is pulled down
 * or shows after a change. Another `filter` starts over; while it is undefined, nothing loads.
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
  const { isOnTop, onBottom, onRefresh } = usePage()
  const rows = shallowRef<Row[]>([])
  /** Counts the reloads. */
  let round = 0
  /** The first round with the current filter. */
  let firstValid = 0
  /** The last page that is shown; 0 before the first answer. */
  let page = 0
  /** The rows of the last page, as the mall sent them. */
  let latest: readonly Row[] = []
  /** The last reload failed, so the rows may be out of date. */
  let isOld = false

  /** Has the page laid out without the former filter's rows: it would stay as far down in the new ones. */
  async function removeOldRows() {
    rows.value = []
    await nextTick()
    // Asked for its position, browsers lay out a page, even a covered one.
    document.querySelectorAll('.scroller').forEach(scroller => scroller.scrollTop)
  }

  /**
   * Loads pages and shows their rows after those in `before`. `options` are only given in the background: then neither
   * loading nor a failure shows.
   */
  async function load(pages: number[], before: Row[], options?: Options) {
    const turn = round
    const chosen = toValue(filter)
    if (filter && chosen === undefined) return
    const askFrom = (from: number) =>
      pages.slice(from, from + AT_ONCE).map(next => ask(next, chosen as Filter, options))
    let questions = askFrom(0)
    if (questions.includes(false)) return
    // A further page doesn't make the earlier ones newer.
    if (pages[0] === 1) noteAsked()
    if (!options) list.loading = true
    const isFromEmptyAnswer = watchForEmptyAnswer()
    /** When several pages reload, one without an answer is requested once more. */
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
        const arrived = await Promise.all(
          answers.map((answer, index) => orOnceMore(answer, pages[replies.length + index]!)),
        )
        // A newer request is under way. Its answer replaces this one, which is only needed while the list is empty.
        if (turn !== round && (page || turn < firstValid)) return
        replies.push(...arrived)
      }
      if (!page && rows.value.length) await removeOldRows()
      page = pages.at(-1)!
      const last = replies.at(-1)
      const count = last?.page_count ?? last?.pagination?.page_count
      const total = last?.pagination?.total_count ?? last?.pagination?.totalCount
      const isCounted = count !== undefined || total !== undefined
      if (!isCounted && before.length && last?.list?.length && isSame(last.list, latest)) {
        // This mall doesn't page the list: it has sent all rows again.
        page = pages[0]! - 1
        list.ended = true
        list.failure = undefined
        return
      }
      latest = last?.list ?? []
      const next = join([before, ...replies.map(reply => reply?.list || [])])
      if (!before.length && rows.value.length && !isSame(next, rows.value)) void rememberButtons()
      rows.value = next
      list.ended =
        !last?.list?.length || (count !== undefined ? page >= count : total !== undefined && rows.value.length >= total)
      list.failure = undefined
      isOld = false
      // Without a count, only the next page shows whether the list has ended. A list that doesn't fill the screen can't be
      // scrolled to ask for it, so the next page loads at once.
      const isLonger = rows.value.length > before.length
      if (turn === round && !isCounted && !list.ended && isLonger && rows.value.length < SCREENFUL)
        await load([page + 1], rows.value, options)
    } catch (error) {
      if (turn !== round || (options && page) || error instanceof Outdated) return
      // The answer had no data, but the page tried to read a field of it.
      if (isFromEmptyAnswer(error)) {
        rows.value = before
        list.ended = true
        list.failure = undefined
        return
      }
      isOld ||= pages[0] === 1
      list.failure = (isOld && page && rows.value.length ? failureOverOld : failureOf)(error, isOnTop())
    } finally {
      if (turn === round) list.loading = false
    }
  }

  const loadFirst = (pages: number, options?: Options) => {
    round++
    return load(
      Array.from({ length: Math.max(1, pages) }, (_, index) => index + 1),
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
    reload: () => loadFirst(page),
    reloadQuietly: () => loadFirst(page, IN_BACKGROUND),
    restart: () => loadFirst(1),
  }) as PagedList<Row>

  const noteAsked = useFresh(list, list.reload, freshness)
  onBottom(list.more)
  onRefresh(list.restart)

  async function startOver() {
    page = 0
    firstValid = round + 1
    list.ended = false
    list.loading = false
    list.failure = undefined
    const answer = loadFirst(1)
    const turn = round
    const hasNoAnswer = () => turn === firstValid && page === 0
    const timer = setTimeout(() => hasNoAnswer() && removeOldRows(), OLD_DATA_MS)
    await answer
    clearTimeout(timer)
    if (hasNoAnswer()) await removeOldRows()
  }
  if (filter) watch(() => JSON.stringify(toValue(filter)), startOver)
  void loadFirst(1)
  return list
}

/** The mall's record that a row was made from, as text: two different records may look the same as rows. */
const textOf = (row: unknown) => JSON.stringify(recordOf.get(row as object) ?? row)
const isSame = (rows: readonly unknown[], others: readonly unknown[]) =>
  rows.map(textOf).join() === others.map(textOf).join()

/** Joins pages. A row that has moved to the next page between two requests is shown once. */
function join<Row>(pages: Row[][]): Row[] {
  const shown = new Set<string>()
  return pages.flat().filter(row => {
    const record = (recordOf.get(row as object) ?? row) as { id?: unknown } | null
    if (!record?.id) return true
    const text = JSON.stringify(record)
    return !shown.has(text) && shown.add(text)
  })
}
