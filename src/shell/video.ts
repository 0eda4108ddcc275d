import { toast } from './feedback'
import { pickFiles } from './pick-files'

export interface ChosenVideo {
  file: File
  width: number
  height: number
  seconds: number
}

/** Where a film was taken, as phones write it into its head or its end. */
const PLACE = /[+-]\d{2}\.\d{2,}[+-]\d{3}\.\d{2,}/g
const EDGE = 2_000_000

/** The same film without the place: the mall shows films to strangers. */
async function withoutPlace(film: File): Promise<File> {
  const clear = async (piece: Blob) => {
    const bytes = new Uint8Array(await piece.arrayBuffer())
    // One letter a byte.
    for (const { 0: place, index } of new TextDecoder('latin1').decode(bytes).matchAll(PLACE))
      bytes.set(new TextEncoder().encode(place.replace(/\d/g, '0')), index)
    return bytes
  }
  const head = Math.min(EDGE, film.size)
  const end = Math.max(head, film.size - EDGE)
  return new File(
    [await clear(film.slice(0, head)), film.slice(head, end), await clear(film.slice(end))],
    film.name,
    film,
  )
}

/** One video of the phone; undefined when the user cancels or it is too long. */
export async function chooseVideo(maxSeconds: number): Promise<ChosenVideo | undefined> {
  const [file] = await pickFiles('video/*')
  if (!file) return undefined
  const video = document.createElement('video')
  video.preload = 'metadata'
  video.src = URL.createObjectURL(file)
  try {
    await new Promise((resolve, reject) => {
      video.onloadedmetadata = resolve
      video.onerror = reject
    })
    const { videoWidth: width, videoHeight: height, duration: seconds } = video
    // A recorder may stop a moment late.
    if (seconds < maxSeconds + 1) return { file: await withoutPlace(file), width, height, seconds }
    toast(`视频不能超过${maxSeconds}秒`)
  } catch {
    toast('这个视频无法播放，请换一个')
  } finally {
    URL.revokeObjectURL(video.src)
  }
  return undefined
}
