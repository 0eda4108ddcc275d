import { computed, reactive, ref, watch } from 'vue'
import type { FeedConfig, FeedVideo, VideoPage } from '@/server/short-video'
import { useKeptChoices } from '@/shared/forms/use-kept-choices'
import { failureOf } from '@/shared/requests/failure'
import { type Loading, useLoad } from '@/shared/requests/use-load'
import { changeCount } from '@/shell/changes'
import { usePage } from '@/shell/use-page'
import type { FeedSource } from './feed'

/** Loads videos page by page, the next page in advance, and renews them after changes elsewhere. */
export function useFeed(source: FeedSource, start?: { page: number; id: number }) {
  const { path, query } = usePage()
  /** The video that was shown before a reload, such as one after a payment in another app. */
  const { former, keep } = useKeptChoices<{ page: number; id: number }>('feed', JSON.stringify([path, query]))
  const videos = ref<FeedVideo[]>([])
  /** The index of the current video. */
  const currentIndex = ref(0)
  const current = computed(() => videos.value[currentIndex.value])
  const config = ref<FeedConfig>()
  const lastPage = ref(1)
  const pageCount = ref(1)
  const hasMore = computed(() => lastPage.value < pageCount.value)
  /** The page of each video, by id. */
  const pageOf = new Map<number, number>()
  /** The pages that may have changed since they were loaded. */
  const stale = new Set<number>()

  /** The settings may change with each reply, such as who may publish. */
  const keepConfig = (reply: VideoPage<FeedVideo>) => (config.value = reply.config ?? config.value)
  async function ask(page: number) {
    const reply = await source.load(page)
    keepConfig(reply)
    return reply
  }

  function add({ list, pagination, page_count }: VideoPage<FeedVideo>, page: number) {
    lastPage.value = page
    // An empty page ends the list, whatever the mall counts.
    pageCount.value = list?.length ? (pagination?.page_count ?? page_count ?? 1) : page
    // Some come twice: a video opened by a shared link stands first and again at its usual place; the last one of a page
    // also comes on the next page if another was published meanwhile.
    const known = new Set(videos.value.map(({ id }) => id))
    const more = (list ?? []).filter(({ id }) => !known.has(id) && known.add(id))
    for (const { id } of more) pageOf.set(id, page)
    videos.value.push(...more)
  }
  function show(reply: VideoPage<FeedVideo>, page = 1, id?: number) {
    videos.value = []
    keepConfig(reply)
    add(reply, page)
    currentIndex.value = Math.max(
      0,
      videos.value.findIndex(video => video.id === id),
    )
  }

  /** Renews a video whose goods, likes or follows may have changed since it was loaded. */
  async function renew(video = current.value) {
    const page = video && pageOf.get(video.id)
    if (!page || !stale.has(page)) return
    const before = changeCount()
    const { list } = await ask(page)
    // The answer may be from before a like that was given meanwhile.
    if (before !== changeCount()) return void (await renew(video))
    stale.delete(page)
    const newest = new Map(list?.map(row => [row.id, row]))
    for (const shown of videos.value) {
      const renewed = newest.get(shown.id)
      // Goods that are no longer on sale may be left out. A newly signed address would restart the video.
      if (renewed) Object.assign(shown, { goods_list: undefined, ...renewed, video_url: shown.video_url })
    }
  }

  const firstPage = useLoad(
    async () => {
      if (videos.value.length) {
        for (const page of pageOf.values()) stale.add(page)
        await renew()
      } else {
        const { page, id } = former ?? start ?? { page: 1, id: undefined }
        const reply = await ask(page)
        // The list may have become shorter.
        if (reply.list?.length || page === 1) show(reply, page, id)
        else show(await ask(1))
      }
      return true
    },
    // Reloads whenever the page shows: price and stock of the linked goods may have changed.
    { live: true },
  )

  const nextPage: Loading<true> = reactive({
    data: undefined,
    loading: false,
    failure: undefined,
    reload: loadMore,
  })
  /** Loads the next page when at most two videos follow the current one. */
  async function loadMore() {
    if (nextPage.loading || !hasMore.value || currentIndex.value < videos.value.length - 3) return
    const before = videos.value
    nextPage.loading = true
    nextPage.failure = undefined
    try {
      const reply = await ask(lastPage.value + 1)
      if (before === videos.value) add(reply, lastPage.value + 1)
    } catch (error) {
      nextPage.failure = failureOf(error)
    }
    nextPage.loading = false
    // The viewer has gone past the last video, and no other came.
    if (!hasMore.value && currentIndex.value >= videos.value.length) currentIndex.value = 0
    if (!nextPage.failure) await loadMore()
  }

  watch([current, currentIndex], ([video], [before]) => {
    void loadMore()
    if (video === before) return
    renew().catch(() => {})
    if (video) keep({ page: pageOf.get(video.id)!, id: video.id })
  })

  /** Renews a video after a failed request. */
  function renewNow(video: FeedVideo) {
    stale.add(pageOf.get(video.id)!)
    return renew(video)
  }
  return { videos, currentIndex, current, config, hasMore, firstPage, nextPage, renewNow, show }
}
