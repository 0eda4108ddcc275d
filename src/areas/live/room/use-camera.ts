import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { canBrowserOpen, onBreak, sendStream } from './connect-stream'
import { isDocumentHidden } from './document-hidden'
import { canFilter, filterPicture } from './picture-filters'

const ERROR_TEXTS: Record<string, string> = {
  NotAllowedError: '没有摄像头和麦克风的使用权限，请在浏览器设置中允许',
  NotFoundError: '没有找到摄像头或麦克风',
  NotReadableError: '摄像头正被其他应用使用',
}

async function openCamera(facingMode: 'user' | 'environment') {
  // Only secure pages have `mediaDevices`.
  if (!navigator.mediaDevices) throw new Error('请用https开头的网址打开，才能使用摄像头')
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode }, audio: true })
  } catch (error) {
    throw new Error(ERROR_TEXTS[(error as DOMException).name] ?? '无法打开摄像头')
  }
}

/** The largest zoom; beyond it single pixels show. */
const MAX_ZOOM = 4

const stopTracks = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

interface CameraPlan {
  /** The camera and the microphone should be open. */
  isWanted: () => boolean
  /** The picture should be sent to `address`. */
  isOnAir: () => boolean
  address: () => string | undefined
}

/** The phone's camera and microphone. */
export function useCamera({ isWanted, isOnAir, address }: CameraPlan) {
  const { after } = usePage()
  const stream = shallowRef<MediaStream>()
  const cameraError = ref<string>()
  /** Failed attempts to send, in a row. */
  const failures = ref(0)
  const camera = reactive({
    stream,
    /** Why viewers see no picture. */
    trouble: computed(() => {
      if (cameraError.value || !isWanted()) return cameraError.value
      const target = address()
      // Some malls send the address only after the live has started.
      if (target ? !canBrowserOpen(target) : isOnAir()) return '当前浏览器无法为本场直播推流'
      // The first failure isn't shown: the next attempt often succeeds.
      return failures.value > 1 ? '画面发送失败，正在重试…' : undefined
    }),
    /** The mall receives the picture. */
    isSent: false,
    isFront: true,
    /** Viewers see the picture smoothed. */
    isSmoothed: canFilter,
    /** Viewers see the picture mirrored. */
    isMirrored: canFilter,
    isSilent: false,
    /** Pinching changes `zoom`. */
    canZoom: false,
    /** 1: the whole picture. */
    zoom: 1,
    zoomBy(factor: number) {
      if (camera.canZoom) camera.zoom = Math.min(MAX_ZOOM, Math.max(1, camera.zoom * factor))
    },
  })
  /** The camera's own stream; `stream` is the one with filters, which is shown and sent. */
  let source: MediaStream | undefined
  let connection: RTCPeerConnection | undefined
  /** Counts the attempts, so that the results of earlier ones are dropped. */
  let captureCount = 0
  let sendCount = 0

  function stop() {
    stopTracks(source)
    stopTracks(stream.value)
  }

  async function capture() {
    const thisCapture = ++captureCount
    // Phones can't open two cameras at once.
    stop()
    cameraError.value = undefined
    if (!isWanted()) return void (stream.value = undefined)
    try {
      const opened = await openCamera(camera.isFront ? 'user' : 'environment')
      if (thisCapture !== captureCount) return stopTracks(opened)
      source = opened
      applyFilters()
      updateMicrophone()
      // Locking the phone or a call ends the tracks.
      for (const track of opened.getTracks()) track.addEventListener('ended', capture)
    } catch (error) {
      if (thisCapture !== captureCount) return
      stream.value = undefined
      cameraError.value = (error as Error).message
    }
  }

  const isFiltered = computed(() => camera.isSmoothed || camera.isMirrored || camera.zoom > 1)
  function applyFilters() {
    const before = stream.value
    stream.value = isFiltered.value ? filterPicture(source!, camera) : source!
    if (before !== source) before?.getVideoTracks().forEach(track => track.stop())
    replaceTracks()
  }
  /** Replaces the tracks in the running connection, so viewers stay connected. */
  function replaceTracks() {
    const tracks = stream.value?.getTracks() ?? []
    for (const sender of connection?.getSenders() ?? [])
      void sender.replaceTrack(tracks.find(({ kind }) => kind === sender.track?.kind) ?? null)
  }
  const updateMicrophone = () =>
    stream.value?.getAudioTracks().forEach(track => (track.enabled = !camera.isSilent && !isDocumentHidden.value))

  async function send() {
    const thisSend = ++sendCount
    connection?.close()
    connection = undefined
    camera.isSent = false
    const target = address()
    if (!isOnAir() || !stream.value || !target || !canBrowserOpen(target)) return
    const retry = () => void after(2000).then(() => (thisSend === sendCount ? send() : undefined))
    try {
      const opened = await sendStream(target, stream.value)
      if (thisSend !== sendCount) return opened.close()
      connection = opened
      // The stream may have changed while connecting.
      replaceTracks()
      camera.isSent = true
      failures.value = 0
      onBreak(opened, () => {
        if (thisSend === sendCount) camera.isSent = false
        retry()
      })
    } catch {
      // While offline, the chat says so already.
      if (thisSend === sendCount && navigator.onLine) failures.value++
      retry()
    }
  }

  watch([isWanted, () => camera.isFront], capture, { immediate: true })
  watch(isFiltered, () => stream.value && applyFilters())
  watch([() => camera.isSilent, isDocumentHidden], updateMicrophone)
  // Tries again after a call, or when the permission was given in the settings. After a call, iPhones may also leave the
  // tracks muted for good; others unmute them within three seconds.
  watch(isDocumentHidden, async isHidden => {
    if (isHidden) return
    if (!cameraError.value) await after(3000)
    if (cameraError.value || source?.getTracks().some(({ muted }) => muted)) void capture()
  })
  watch(
    () => camera.canZoom,
    () => (camera.zoom = 1),
  )
  watch([() => Boolean(stream.value), isOnAir, address], send)
  onScopeDispose(() => {
    captureCount++
    sendCount++
    stop()
    connection?.close()
  })
  return camera
}

export function flip(camera: Camera) {
  camera.isFront = !camera.isFront
  toast(camera.isFront ? '切换为前置摄像头' : '切换为后置摄像头')
}

export type Camera = ReturnType<typeof useCamera>
