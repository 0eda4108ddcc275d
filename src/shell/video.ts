import { toast } from './feedback'
import { pickFiles } from './pick-files'

export interface ChosenVideo {
  file: File
  width: number
  height: number
  seconds: number
}

/** One video of the phone, as it was taken; undefined when the user cancels or it is too long. */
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
    if (seconds < maxSeconds + 1) return { file, width, height, seconds }
    toast(`视频不能超过${maxSeconds}秒`)
  } catch {
    toast('这个视频无法播放，请换一个')
  } finally {
    URL.revokeObjectURL(video.src)
  }
  return undefined
}
