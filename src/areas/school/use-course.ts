import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { type Chapter, type CourseDetail, courseApi } from '@/server/course'
import { get, post } from '@/session/request'
import { isOn } from '@/shared/blocks/flag'
import { isFinalNo } from '@/shared/requests/is-final-no'
import { must, useAction } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { download, saveFile } from '@/shell/download'
import { confirm, showLoading, toast } from '@/shell/feedback'
import { shareCard } from '@/session/share'
import type { ShareCard } from '@/shell/stack'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { mayPlay, rightsOf } from './rights'

interface Place {
  chapter: Chapter
  second: number
}

/** Where the member has stopped, by the numbers of the courses. */
const places = stored<Record<number, Place>>('course-places')

const listed = ({ chapter_list: chapters }: CourseDetail) =>
  Array.isArray(chapters) ? chapters : chapters ? [chapters] : []

const KINDS = /\.(mp4|m4v|mov|webm|m4a|mp3|aac|wav)$/i
/** A file's ending, where it is one of a film or a sound. */
const endingOf = (address: string) => KINDS.exec(new URL(address, location.href).pathname)?.[0] ?? '.mp4'

export interface CourseRules {
  /** Whether a chapter may be played; unless set, how the course is sold decides. */
  opens?: (chapter: Chapter | undefined) => boolean
  /** 1: handed to a friend; 2: to everybody. */
  card: (course: Partial<CourseDetail['course']>, way: 1 | 2) => ShareCard
}

/** One course, the chapter that plays, and what its viewer can do with it. */
export function useCourse(course_id: number, { opens, card }: CourseRules) {
  const { onShare } = usePage()
  const found = useLoad(async () => {
    const reply = await get(courseApi.detail, { course_id })
    return reply.course ? reply : undefined
  })
  const rights = computed(() => found.data && rightsOf(found.data))
  const chapters = computed(() => (found.data ? listed(found.data) : []))

  const place = places.get()?.[course_id]
  const chosen = shallowRef<Chapter | undefined>(place?.chapter)
  /** With what the mall says of it today. */
  const chapter = computed(
    () => chapters.value.find(({ id }) => id === chosen.value?.id) ?? chosen.value ?? chapters.value[0],
  )
  const mayOpen = (one: Chapter | undefined) => !!rights.value && (opens ? opens(one) : mayPlay(rights.value, one))
  const isPlayable = computed(() => mayOpen(chapter.value))
  const lock = computed(() => (opens ? chapter.value && '暂无权限观看该章节视频/音频' : rights.value?.lock))
  const start = ref(place?.second ?? 0)

  // A film's address may be good for once only: it is asked for with its chapter, not when the page shows again.
  const film = useLoad(
    async () => {
      const chapter_id = chapter.value?.id
      if (!isPlayable.value || !chapter_id) return null
      try {
        return { ...(await post(courseApi.play, { course_id, chapter_id })), chapter_id }
      } catch (error) {
        // Where the member stopped may have been taken out since: the course begins anew.
        const isRemembered = place && chosen.value === place.chapter && chapter_id !== chapters.value[0]?.id
        if (!isRemembered || !isFinalNo(error)) throw error
        chosen.value = undefined
        start.value = 0
        return null
      }
    },
    { once: true },
  )
  watch([() => chapter.value?.id, isPlayable], () => void film.reload())
  /** A late one belongs to the chapter before. */
  const filmNow = computed(() => (film.data?.chapter_id === chapter.value?.id ? film.data : undefined))

  /** The chapter before has led to this one, which plays at once. */
  const goesOn = ref(false)
  function choose(next: Chapter) {
    if (next.id === chapter.value?.id) return void (film.failure && film.reload())
    chosen.value = next
    start.value = 0
    goesOn.value = false
  }
  /** On to the next that may be played, where the course brings all of its chapters. */
  function goOn() {
    const at = chapters.value.findIndex(({ id }) => id === chapter.value?.id)
    const next = chapters.value.slice(at + 1).find(mayOpen)
    if (!next) return
    choose(next)
    goesOn.value = true
  }
  /** The film did not come, or its address has run out: the next try asks for another. */
  function lose(second: number) {
    start.value = second
    film.data = undefined
    film.failure = { kind: 'mistake', text: '视频/音频加载失败' }
  }
  function keepPlace(second: number) {
    if (chapter.value) places.set({ ...places.get(), [course_id]: { chapter: chapter.value, second } })
  }

  const like = useAction(async (done?: string, undone?: string) => {
    const star_status = isOn(found.data?.is_likes) ? 0 : 1
    await get(courseApi.like, { course_id, star_status }).finally(found.reload)
    if (done) toast(star_status ? done : undone)
  })

  const save = useAction(async () => {
    must(chapter.value, '暂无章节可以下载')
    must(isPlayable.value, opens ? lock.value! : '请购买后再下载')
    if (Number(found.data?.course.can_download) === 0)
      return void (await confirm({ title: '提示', text: '该视频/音频暂不支持下载', cancel: false }))
    const { id: chapter_id, name } = chapter.value
    const end = showLoading('下载中...')
    try {
      const { video_url } = filmNow.value ?? (await post(courseApi.play, { course_id, chapter_id }))
      saveFile(await download(video_url), `${name}${endingOf(video_url)}`)
    } catch {
      must(false, '保存失败,请稍后重试')
    } finally {
      end()
    }
    toast('保存成功')
    await post(courseApi.download, { course_id, chapter_id })
    await found.reload()
  })

  /** Passing it on opens some courses; of the others it is counted. */
  const tellShared = useAction(async (relay_type: 1 | 2) => {
    const opensIt = !opens && rights.value?.by === 'sharing' && courseApi.openByShare.path
    await (opensIt ? get(courseApi.openByShare, { course_id, relay_type }) : get(courseApi.share, { course_id }))
    await found.reload()
  })
  // The bar can pass it on before it is here.
  const cardFor = (way: 1 | 2): ShareCard => ({ ...card(found.data?.course ?? {}, way), shared: () => tellShared(way) })
  onShare(() => cardFor(1))
  const share = useAction((way: 1 | 2 = 1) => shareCard(() => cardFor(way)))

  return reactive({
    found,
    rights,
    /** All of them, or only the one to begin with. */
    chapters,
    chapter,
    isPlayable,
    /** Stands over the cover of a chapter that may not be played. */
    lock,
    film: filmNow,
    /** Why there is none. */
    failure: computed(() => (isPlayable.value && !film.loading ? film.failure : undefined)),
    retry: film.reload,
    start,
    choose,
    goOn,
    goesOn,
    keepPlace,
    lose,
    like,
    save,
    share,
  })
}
export type OpenCourse = ReturnType<typeof useCourse>
