import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'
import { isAway } from './background'
import { isWeb, onBreak, sendStream } from './connect-stream'
import { canFilter, filterPicture } from './picture-filters'

const ERROR_TEXTS: Record<string, string> = {
  NotAllowedError: '没有摄像头和麦克风的使用权限，请在浏览器设置中允许',
  NotFoundError: '没有找到摄像头或麦克风',
  NotReadableError: '摄像头正被其他应用使用',
}

async function open(facingMode: string) {
  // Only secure pages have `mediaDevices`.
  if (!navigator.mediaDevices) throw new Error('浏览器只在安全连接（https）下提供摄像头')
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode }, audio: true })
  } catch (error) {
    throw new Error(ERROR_TEXTS[(error as DOMException).name] ?? '无法打开摄像头')
  }
}

/** The largest zoom; beyond it single pixels show. */
const MAX_ZOOM = 4

const end = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

/** The phone's camera and microphone, open while `isWanted`. While `isOnAir`, the picture is sent to `address`. */
export function useCamera(isWanted: () => boolean, isOnAir: () => boolean, address: () => string | undefined) {
  const { after } = usePage()
  const stream = shallowRef<MediaStream>()
  const fault = ref<string>()
  /** Failed attempts to send, in a row. */
  const failures = ref(0)
  const camera = reactive({
    stream,
    /** Why viewers see no picture. */
    trouble: computed(() => {
      if (fault.value || !isWanted()) return fault.value
      const to = address()
      // Some malls send the address only after the live has started.
      if (to ? !isWeb(to) : isOnAir()) return '浏览器不能向本场的推流地址发送画面'
      return failures.value > 1 ? '画面发送失败，正在重试…' : undefined
    }),
    /** The mall receives the picture. */
    isSent: false,
    front: true,
    /** Smooths the picture, for viewers, too. */
    beauty: canFilter,
    /** Mirrors the picture, for viewers, too. */
    mirrored: canFilter,
    silent: false,
    /** Pinching changes `size`. */
    zooms: false,
    size: 1,
    enlarge(times: number) {
      if (camera.zooms) camera.size = Math.min(MAX_ZOOM, Math.max(1, camera.size * times))
    },
  })
  /** The camera's own stream; `stream` is the one with filters, which is shown and sent. */
  let source: MediaStream | undefined
  let connection: RTCPeerConnection | undefined
  let capturing = 0
  let sending = 0

  function stop() {
    end(source)
    end(stream.value)
  }

  async function capture() {
    const mine = ++capturing
    // Phones can't open two cameras at once.
    stop()
    fault.value = undefined
    if (!isWanted()) return void (stream.value = undefined)
    try {
      const opened = await open(camera.front ? 'user' : 'environment')
      if (mine !== capturing) return end(opened)
      source = opened
      applyFilters()
      listen()
      // Locking the phone or a call ends the tracks.
      for (const track of opened.getTracks()) track.addEventListener('ended', capture)
    } catch (error) {
      if (mine !== capturing) return
      stream.value = undefined
      fault.value = (error as Error).message
    }
  }

  const isFiltered = computed(() => camera.beauty || camera.mirrored || camera.size > 1)
  function applyFilters() {
    const last = stream.value
    stream.value = isFiltered.value ? filterPicture(source!, camera) : source!
    if (last !== source) last?.getVideoTracks().forEach(track => track.stop())
    replaceTracks()
  }
  /** Replaces the tracks in the running connection, so viewers stay connected. */
  function replaceTracks() {
    const tracks = stream.value?.getTracks() ?? []
    for (const sender of connection?.getSenders() ?? [])
      void sender.replaceTrack(tracks.find(({ kind }) => kind === sender.track?.kind) ?? null)
  }
  const listen = () =>
    stream.value?.getAudioTracks().forEach(track => (track.enabled = !camera.silent && !isAway.value))

  async function send() {
    const mine = ++sending
    connection?.close()
    connection = undefined
    camera.isSent = false
    const to = address()
    if (!isOnAir() || !stream.value || !to || !isWeb(to)) return
    const again = () => void after(2000).then(() => (mine === sending ? send() : undefined))
    try {
      const opened = await sendStream(to, stream.value)
      if (mine !== sending) return opened.close()
      connection = opened
      // The stream may have changed while connecting.
      replaceTracks()
      camera.isSent = true
      failures.value = 0
      onBreak(opened, () => {
        if (mine === sending) camera.isSent = false
        again()
      })
    } catch {
      // Being offline is reported elsewhere.
      if (mine === sending && navigator.onLine) failures.value++
      again()
    }
  }

  watch([isWanted, () => camera.front], capture, { immediate: true })
  watch(isFiltered, () => stream.value && applyFilters())
  watch([() => camera.silent, isAway], listen)
  // After a call, or when the permission was given in the settings.
  watch(isAway, is => !is && fault.value && void capture())
  watch(
    () => camera.zooms,
    () => (camera.size = 1),
  )
  watch([() => Boolean(stream.value), isOnAir, address], send)
  onScopeDispose(() => {
    capturing++
    sending++
    stop()
    connection?.close()
  })
  return camera
}

export function flip(camera: Camera) {
  camera.front = !camera.front
  toast(camera.front ? '切换为前置摄像头' : '切换为后置摄像头')
}

export type Camera = ReturnType<typeof useCamera>
