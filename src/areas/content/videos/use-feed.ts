import { computed, reactive, ref, watch } from 'vue'
import type { FeedConfig, FeedVideo, VideoPage } from '@/server/short-video'
import { failureOf } from '@/shared/requests/failure'
import { type Loading, useLoad } from '@/shared/requests/use-load'
import type { FeedSource } from './feed'

/** Videos one after another: those that are known, the next ones before they are needed, and how each stands now. */
export function useFeed(source: FeedSource, start?: { page: number; id: number }) {
  const films = ref<FeedVideo[]>([])
  const at = ref(0)
  const current = computed(() => films.value[at.value])
  const config = ref<FeedConfig>()
  const page = ref(1)
  const pages = ref(1)
  const hasMore = computed(() => page.value < pages.value)
  /** The page on which each video came, and those that are older than the member's last deed elsewhere. */
  const pageOf = new Map<number, number>()
  const old = new Set<number>()

  /** What a list says beside its videos may change, such as who may publish. */
  const learn = (reply: VideoPage<FeedVideo>) => (config.value = reply.config ?? config.value)
  async function ask(wanted: number) {
    const reply = await source.load(wanted)
    learn(reply)
    return reply
  }

  function add({ list, pagination, page_count }: VideoPage<FeedVideo>, from: number) {
    page.value = from
    pages.value = pagination?.page_count ?? page_count ?? 1
    // When somebody has published meanwhile, the end of one page comes again with the next.
    const more = (list ?? []).filter(({ id }) => !films.value.some(film => film.id === id))
    for (const { id } of more) pageOf.set(id, from)
    films.value.push(...more)
  }
  function show(reply: VideoPage<FeedVideo>, from = 1, id?: number) {
    films.value = []
    learn(reply)
    add(reply, from)
    at.value = Math.max(
      0,
      films.value.findIndex(film => film.id === id),
    )
  }

  /** How a video stands now: liked or followed elsewhere, or before a visitor logged in. */
  async function renew(film = current.value) {
    const from = film && pageOf.get(film.id)
    if (!from || !old.has(from)) return
    const { list } = await ask(from)
    old.delete(from)
    const now = new Map(list?.map(one => [one.id, one]))
    // An address that is signed anew would begin the video again.
    for (const one of films.value) Object.assign(one, now.get(one.id), { video_url: one.video_url })
  }

  const first = useLoad(async () => {
    if (films.value.length) {
      for (const from of pageOf.values()) old.add(from)
      await renew()
    } else show(await ask(start?.page ?? 1), start?.page, start?.id)
    return true
  })

  const next: Loading<true> = reactive({
    data: undefined,
    loading: false,
    failure: undefined,
    reload: loadMore,
    look: loadMore,
  })
  async function loadMore() {
    if (next.loading || !hasMore.value || at.value < films.value.length - 3) return
    const before = films.value
    next.loading = true
    next.failure = undefined
    try {
      const reply = await ask(page.value + 1)
      if (before === films.value) add(reply, page.value + 1)
    } catch (error) {
      next.failure = failureOf(error)
    }
    next.loading = false
    if (!hasMore.value && at.value >= films.value.length) at.value = 0
    if (!next.failure) await loadMore()
  }

  watch([current, at], ([film], [before]) => {
    void loadMore()
    if (film !== before) renew().catch(() => {})
  })

  /** After a deed that may have happened or not. */
  function renewNow(film: FeedVideo) {
    old.add(pageOf.get(film.id)!)
    return renew(film)
  }
  return { films, at, current, config, hasMore, first, next, renewNow, show }
}
