import { computed, reactive, ref, shallowRef } from 'vue'
import { type Chapter, courseApi, type CourseDetail, ShareTarget } from '@/server/course'
import { askMall } from '@/session/request'
import { shareCard } from '@/session/share'
import { isOn } from '@/shared/blocks/flag'
import { mustSaveFiles } from '@/shared/requests/must-save-files'
import { isRefusal } from '@/shared/requests/refusals'
import { must, useAction } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { confirm, toast } from '@/shell/feedback'
import { saveVideo } from '@/shell/pictures'
import type { ShareCard } from '@/shell/stack'
import { stored } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { mayPlay, rightsOf } from './rights'

interface Place {
  chapter: Chapter
  second: number
}

/** Where the member stopped watching, by course id. */
const places = stored<Record<number, Place>>('course-places')

/** The mall sends all chapters, or only the one to begin with; the course page loads the others itself. */
const chaptersOf = ({ chapter_list: chapters }: CourseDetail) =>
  Array.isArray(chapters) ? chapters : chapters ? [chapters] : []

const MEDIA_EXTENSION = /\.(mp4|m4v|mov|webm|m4a|mp3|aac|wav)$/i
/** The extension of a video or audio file; ".mp4" for other addresses. */
const extensionOf = (address: string) => MEDIA_EXTENSION.exec(new URL(address, location.href).pathname)?.[0] ?? '.mp4'

export interface CourseOptions {
  /** Whether a chapter can be played. Unless set, `mayPlay` decides. */
  canPlay?: (chapter: Chapter | undefined) => boolean
  /** The title, picture and link that are shared. */
  card: (course: Partial<CourseDetail['course']>, target: ShareTarget) => ShareCard
}

/** A course, its current chapter, and the actions of the viewer. */
export function useCourse(course_id: number, { canPlay, card }: CourseOptions) {
  const { onShare } = usePage()
  /** Only the older course page passes `canPlay`. It sells no courses, and sharing opens none. */
  const isOlderPage = !!canPlay
  // Live: the member may have bought the course on another phone, or lost it.
  const detail = useLoad(
    async () => {
      const reply = await askMall(courseApi.detail, { course_id })
      return reply.course ? reply : undefined
    },
    { live: true },
  )
  const rights = computed(() => detail.data && rightsOf(detail.data))
  const chapters = computed(() => (detail.data ? chaptersOf(detail.data) : []))

  const storedPlace = places.get()?.[course_id]
  const chosen = shallowRef<Chapter | undefined>(storedPlace?.chapter)
  /** The current record of the chosen chapter; the stored one may be old. */
  const chapter = computed(
    () => chapters.value.find(({ id }) => id === chosen.value?.id) ?? chosen.value ?? chapters.value[0],
  )
  const isChapterOpen = (candidate: Chapter | undefined) =>
    !!rights.value && (canPlay ? canPlay(candidate) : mayPlay(rights.value, candidate))
  const isPlayable = computed(() => isChapterOpen(chapter.value))
  const lockText = computed(() => {
    if (isPlayable.value) return undefined
    return isOlderPage ? chapter.value && '暂无权限观看该章节视频/音频' : rights.value?.lockText
  })
  /** The second reached so far. A new player goes on there, such as after a failure or a login. */
  const start = ref(storedPlace?.second ?? 0)

  const playableId = computed(() => (isPlayable.value ? chapter.value?.id : undefined))
  // A video's address may work only once, so it is requested for each chapter, not each time the page shows.
  const media = useLoad(
    async () => {
      const chapter_id = playableId.value
      if (!chapter_id) return null
      try {
        return { ...(await askMall(courseApi.play, { course_id, chapter_id })), chapter_id }
      } catch (error) {
        if (!isRefusal(error)) throw error
        // If the member has lost the course, the page shows what opens it.
        void detail.reload()
        const isStored = storedPlace && chosen.value === storedPlace.chapter && chapter_id !== chapters.value[0]?.id
        if (!isStored) throw error
        // The chapter watched last may have been removed.
        chosen.value = undefined
        start.value = 0
        return null
      }
    },
    { once: true, choice: playableId },
  )
  /** Undefined while `media` still holds the previous chapter. */
  const currentMedia = computed(() => (media.data?.chapter_id === chapter.value?.id ? media.data : undefined))

  /** The previous chapter has ended, so this one plays at once. */
  const playsAtOnce = ref(false)
  /**
   * The previous chapter stays in the player until the next one is here: iPhones let no new player start by itself. After
   * a failure that player is gone, and a new one must not get the previous chapter.
   */
  const playerMedia = computed(
    () => currentMedia.value ?? ((playsAtOnce.value && media.loading && !media.failure && media.data) || undefined),
  )
  function choose(next: Chapter) {
    if (next.id === chapter.value?.id) return void (media.failure && media.reload())
    chosen.value = next
    start.value = 0
    playsAtOnce.value = false
  }
  /** After a chapter has ended, the next one plays: at once after audio, at the next visit after a video. */
  function goOn() {
    const index = chapters.value.findIndex(({ id }) => id === chapter.value?.id)
    // The next chapter is unknown if the mall has sent only the one to begin with.
    const next = index < 0 ? undefined : chapters.value.slice(index + 1).find(isChapterOpen)
    keepPlace(0, next ?? chapter.value)
    const isAudio = isOn(media.data?.video_type)
    if (!next || !isAudio) return
    choose(next)
    playsAtOnce.value = true
  }
  /** Loading failed or the address has expired: a retry requests a new address. */
  function showFailure() {
    media.data = undefined
    media.failure = { kind: 'mistake', text: '视频/音频加载失败' }
  }
  function keepPlace(second: number, of = chapter.value) {
    start.value = second
    if (of) places.set({ ...places.get(), [course_id]: { chapter: of, second } })
  }

  const like = useAction(async (likedText?: string, unlikedText?: string) => {
    const star_status = isOn(detail.data?.is_likes) ? 0 : 1
    await askMall(courseApi.like, { course_id, star_status }).finally(detail.reload)
    if (likedText) toast(star_status ? likedText : unlikedText)
  })

  const save = useAction(async () => {
    must(chapter.value, '暂无章节可以下载')
    must(isPlayable.value, isOlderPage ? lockText.value! : '请购买后再下载')
    if (Number(detail.data?.course.can_download) === 0)
      return void (await confirm({ title: '提示', text: '该视频/音频暂不支持下载', cancel: false }))
    mustSaveFiles()
    const { id: chapter_id, name } = chapter.value
    const { video_url } =
      currentMedia.value ?? (await askMall(courseApi.play, { course_id, chapter_id }, { loading: '下载中...' }))
    const saving = await saveVideo(video_url, `${name}${extensionOf(video_url)}`, '下载中...')
    must(saving !== 'failed', '保存失败,请稍后重试')
    if (saving === 'closed') return
    if (saving === 'saved') toast('保存成功')
    await askMall(courseApi.reportDownload, { course_id, chapter_id })
    await detail.reload()
  })

  /** Sharing opens some courses; for the others it is only counted. */
  const reportShare = useAction(async (relay_type: ShareTarget) => {
    const opensCourse = !isOlderPage && rights.value?.opensBy === 'sharing' && courseApi.openByShare.path
    await (opensCourse
      ? askMall(courseApi.openByShare, { course_id, relay_type })
      : askMall(courseApi.reportShare, { course_id }))
    await detail.reload()
  })
  // The title bar can share the course before it has loaded.
  const cardFor = (target: ShareTarget): ShareCard => ({
    ...card(detail.data?.course ?? {}, target),
    shared: () => reportShare(target),
  })
  onShare(() => cardFor(ShareTarget.friend))
  const share = useAction((target: ShareTarget = ShareTarget.friend) => shareCard(() => cardFor(target)))

  return reactive({
    detail,
    rights,
    /** All chapters, or only the one to begin with. */
    chapters,
    chapter,
    isPlayable,
    /** Why the current chapter can't be played. */
    lockText,
    media: playerMedia,
    /** Why the chapter didn't load. */
    failure: computed(() => (isPlayable.value && !media.loading ? media.failure : undefined)),
    retry: media.reload,
    start,
    choose,
    goOn,
    playsAtOnce,
    keepPlace,
    showFailure,
    like,
    save,
    share,
  })
}
export type OpenCourse = ReturnType<typeof useCourse>
