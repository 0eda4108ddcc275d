import { toast } from './feedback'
import { pickFiles } from './pick-files'

export interface ChosenVideo {
  file: File
  width: number
  height: number
  seconds: number
}

/**
 * Coordinates in the beginning or the end of a video: phones write them as text, programs that cut videos as numbers, in a
 * box named "loci" behind a language and the place's name.
 */
const PLACE = /[+-]\d{2}\.\d{2,}[+-]\d{3}\.\d{2,}|loci\0{4}[^]{2}[^\0]*[^]{14}/g
/** The number of bytes that are searched at either end. */
const EDGE = 2_000_000

/** Replaces the coordinates by zeros: the mall shows the video to strangers. */
async function withoutPlace(video: File): Promise<File> {
  const clear = async (piece: Blob) => {
    const bytes = new Uint8Array(await piece.arrayBuffer())
    // In this encoding each byte is one character.
    for (const { 0: place, index } of new TextDecoder('latin1').decode(bytes).matchAll(PLACE))
      bytes.fill('0'.charCodeAt(0), index, index + place.length)
    return bytes
  }
  const head = Math.min(EDGE, video.size)
  const end = Math.max(head, video.size - EDGE)
  return new File(
    [await clear(video.slice(0, head)), video.slice(head, end), await clear(video.slice(end))],
    video.name,
    video,
  )
}

/** Lets the user choose a video; undefined when they cancel or it is too long. */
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
    // Recorders may stop a moment late.
    if (seconds < maxSeconds + 1) return { file: await withoutPlace(file), width, height, seconds }
    toast(`视频不能超过${maxSeconds}秒`)
  } catch {
    toast('这个视频无法播放，请换一个')
  } finally {
    URL.revokeObjectURL(video.src)
  }
  return undefined
}
