import { identityApi } from '@/server/identity'
import { Refused } from '@/session/request'
import { uploadFile } from '@/session/upload-file'
import { must } from '@/shared/requests/use-action'
import { cover } from '@/shell/cover'
import { chooseVideo } from '@/shell/video'

export interface UploadedVideo {
  url: string
  cover: string
  width: number
  height: number
}

const MOST_SECONDS = 60

/** Lets the user choose a video and uploads it. Undefined when none was chosen. */
export async function pickAndUploadVideo(mostBytes = Infinity): Promise<UploadedVideo | undefined> {
  const chosen = await chooseVideo(MOST_SECONDS)
  if (!chosen) return undefined
  const { file, width, height } = chosen
  must(file.size <= mostBytes, `请传入小于${Math.floor(mostBytes / 1_000_000)}M的视频`)
  const done = cover('视频上传中')
  try {
    const reply = await uploadFile(identityApi.upload, file)
    if (reply.code !== 0) throw new Refused(reply)
    const { url, thumb_url = '' } = reply.data
    return { url, cover: thumb_url, width, height }
  } finally {
    done()
  }
}
