import { toast } from './feedback'
import { pickFiles } from './pick-files'

export interface ChosenVideo {
  file: File
  width: number
  height: number
  seconds: number
}

/** Coordinates as phones write them into the beginning or the end of a video. */
const PLACE = /[+-]\d{2}\.\d{2,}[+-]\d{3}\.\d{2,}/g
/** Begins the box into which programs that cut videos write the coordinates as numbers. Its size stands before it. */
const PLACE_BOX = /loci\0{4}/g
/** The number of bytes that are searched at either end. */
const EDGE = 2_000_000

/** Replaces the coordinates by zeros: the mall shows the video to strangers. */
async function withoutPlace(video: File): Promise<File> {
  const clear = async (piece: Blob) => {
    const bytes = new Uint8Array(await piece.arrayBuffer())
    // In this encoding each byte is one character.
    const text = new TextDecoder('latin1').decode(bytes)
    for (const { 0: place, index } of text.matchAll(PLACE))
      bytes.set(new TextEncoder().encode(place.replace(/\d/g, '0')), index)
    for (const { index } of text.matchAll(PLACE_BOX))
      bytes.fill(0, index + 4, index - 4 + new DataView(bytes.buffer).getUint32(index - 4))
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
