import { reactive, shallowRef } from 'vue'
import type { PageOf } from '@/server/endpoint'
import { Refused } from '@/session/request'
import { isLogin } from '@/session/session'
import { usePage } from '@/shell/use-page'
import { reasonOf } from './use-load'

export interface PagedList<Row> {
  rows: Row[]
  loading: boolean
  /** The last page has arrived. */
  ended: boolean
  failure: string
  /** Loads the next page: one at a time, and a failed one again. */
  more: () => Promise<void>
  /** Starts over at page 1; replies to what was asked before are dropped. */
  restart: () => Promise<void>
  /** Takes a row out of what is shown. */
  remove: (row: Row) => void
}

/** Rows that come page by page. It starts by itself, unless the page says when with `restart`. */
export function usePagedList<Row>(
  ask: (page: number) => Promise<PageOf<Row>>,
  { later = false }: { later?: boolean } = {},
): PagedList<Row> {
  const { onShow } = usePage()
  const rows = shallowRef<Row[]>([])
  let round = 0
  let page = 0
  let lacksLogin = false

  async function load() {
    const mine = round
    list.loading = true
    list.failure = ''
    lacksLogin = false
    try {
      const reply = await ask(page + 1)
      if (mine !== round) return
      page++
      const fresh = reply?.list ?? []
      rows.value = page === 1 ? fresh : [...rows.value, ...fresh]
      const pages = reply?.page_count ?? reply?.pagination?.page_count
      const total = reply?.pagination?.total_count
      list.ended =
        !fresh.length || (pages !== undefined ? page >= pages : total !== undefined && rows.value.length >= total)
    } catch (error) {
      if (mine !== round) return
      list.failure = reasonOf(error)
      lacksLogin = error instanceof Refused && error.code === -1
      if (!(error instanceof Refused) && import.meta.env.DEV) console.warn(error)
    } finally {
      if (mine === round) list.loading = false
    }
  }

  const list = reactive({
    rows,
    loading: false,
    ended: false,
    failure: '',
    more: async () => {
      if (!list.loading && !list.ended) await load()
    },
    restart: async () => {
      const mine = ++round
      page = 0
      list.ended = false
      // Quick answers take the old rows' place at once; slow ones don't leave them under another tab's name.
      const empty = () => mine === round && page === 0 && (rows.value = [])
      const late = setTimeout(empty, 300)
      await load()
      clearTimeout(late)
      empty()
    },
    remove: (row: Row) => {
      rows.value = rows.value.filter(other => other !== row)
    },
  }) as PagedList<Row>

  if (!later) void list.restart()
  onShow(() => lacksLogin && isLogin() && void list.restart())
  return list
}
