import { computed, onScopeDispose, reactive, shallowRef, watch } from 'vue'
import { usePage } from '@/shell/use-page'
import { onBreak, sendStream } from './connect-stream'
import { dressPicture } from './dress-picture'

const TROUBLE: Record<string, string> = {
  NotAllowedError: '没有摄像头和麦克风的使用权限，请在浏览器设置中允许',
  NotFoundError: '没有找到摄像头或麦克风',
  NotReadableError: '摄像头正被其他应用使用',
}

async function open(facingMode: string) {
  // Browsers give it to secure pages only.
  if (!navigator.mediaDevices) throw new Error('浏览器只在安全连接（https）下提供摄像头')
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode }, audio: true })
  } catch (error) {
    throw new Error(TROUBLE[(error as DOMException).name] ?? '无法打开摄像头')
  }
}

const end = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

/** The phone's own camera and microphone, on while they are wanted. What they take is sent to the address, once there is one. */
export function useCamera(isWanted: () => boolean, address: () => string | undefined) {
  const { after } = usePage()
  const stream = shallowRef<MediaStream>()
  const camera = reactive({
    stream,
    /** Why there is no picture. */
    trouble: undefined as string | undefined,
    /** The picture arrives at the mall. */
    isSent: false,
    front: true,
    /** Softer, as viewers see it. */
    beauty: false,
    /** The wrong way round for viewers, too: as who is filmed sees themselves. */
    mirrored: false,
    silent: false,
  })
  /** As the camera gives it; `stream` is what is shown and sent. */
  let filmed: MediaStream | undefined
  let connection: RTCPeerConnection | undefined
  let filming = 0
  let sending = 0

  function stop() {
    end(filmed)
    end(stream.value)
  }

  async function film() {
    const mine = ++filming
    // Phones open one camera at a time.
    stop()
    camera.trouble = undefined
    if (!isWanted()) return void (stream.value = undefined)
    try {
      const opened = await open(camera.front ? 'user' : 'environment')
      if (mine !== filming) return end(opened)
      filmed = opened
      dress()
      listen()
      // A phone that was locked has taken it away.
      opened.getVideoTracks()[0]?.addEventListener('ended', film)
    } catch (error) {
      if (mine !== filming) return
      stream.value = undefined
      camera.trouble = (error as Error).message
    }
  }

  const isDressed = computed(() => camera.beauty || camera.mirrored)
  function dress() {
    const last = stream.value
    stream.value = isDressed.value ? dressPicture(filmed!, camera) : filmed!
    if (last !== filmed) last?.getVideoTracks().forEach(track => track.stop())
    goOn()
  }
  /** Those who watch go on watching. */
  function goOn() {
    const tracks = stream.value?.getTracks() ?? []
    for (const sender of connection?.getSenders() ?? [])
      void sender.replaceTrack(tracks.find(({ kind }) => kind === sender.track?.kind) ?? null)
  }
  const listen = () => stream.value?.getAudioTracks().forEach(track => (track.enabled = !camera.silent))

  async function send() {
    const mine = ++sending
    connection?.close()
    connection = undefined
    camera.isSent = false
    const to = address()
    if (!to || !stream.value) return
    const again = () => void after(2000).then(() => (mine === sending ? send() : undefined))
    try {
      const opened = await sendStream(to, stream.value)
      if (mine !== sending) return opened.close()
      connection = opened
      // Meanwhile it may have become another picture.
      goOn()
      camera.isSent = true
      onBreak(opened, () => {
        if (mine === sending) camera.isSent = false
        again()
      })
    } catch {
      again()
    }
  }

  watch([isWanted, () => camera.front], film, { immediate: true })
  watch(isDressed, () => stream.value && dress())
  watch(() => camera.silent, listen)
  watch([() => Boolean(stream.value), address], send)
  onScopeDispose(() => {
    filming++
    sending++
    stop()
    connection?.close()
  })
  return camera
}

export type Camera = ReturnType<typeof useCamera>
