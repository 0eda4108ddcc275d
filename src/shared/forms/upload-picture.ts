import type { Endpoint } from '@/server/endpoint'
import { identityApi } from '@/server/identity'
import type { Upload } from '@/server/upload'
import { Refused, showError } from '@/session/request'
import { uploadFile } from '@/session/upload-file'
import { must } from '@/shared/requests/use-action'
import { compress } from '@/shell/compress-picture'
import { cover } from '@/shell/cover'
import { choosePictures, readImage } from '@/shell/pictures'
import { storedInTab } from '@/shell/storage'

/** Where pictures are uploaded, in place of the usual entry. */
export interface UploadTarget {
  to: Endpoint<FormData, Upload>
  /** Sent with the picture. */
  fields: Record<string, string>
}

const uploadIds = storedInTab<Record<string, number>>('upload_ids')
/** The id of an uploaded file, for entries that want it beside the address. Kept for drafts that outlive a reload. */
export const uploadId = (url: string) => uploadIds.get()?.[url]

/** Uploads a picture and resolves with its address. */
export async function uploadPicture(file: File, { to, fields }: Partial<UploadTarget> = {}): Promise<string> {
  const reply = await uploadFile(to ?? identityApi.upload, file, 'file', fields)
  // Every multiple of 100 is a success.
  if (reply.code % 100) throw new Refused(reply)
  must(reply.data?.url, '上传图片失败')
  if (reply.data.id) uploadIds.set({ ...uploadIds.get(), [reply.data.url]: reply.data.id })
  return reply.data.url
}

/** Lets the user choose pictures, uploads them, and resolves with the addresses of those that have arrived. */
export async function pickAndUpload(count = 1): Promise<string[]> {
  const files = await choosePictures(count)
  if (!files.length) return []
  const done = cover('图片上传中')
  const replies = await Promise.allSettled(
    files.map(async chosen => {
      const file = await compress(chosen)
      const url = await uploadPicture(file)
      // The mall may have converted a file that the browser can't read.
      await readImage(file)
        .catch(() => Object.assign(new Image(), { src: url }).decode())
        .catch(() => must(false, '图片打不开，请换一张'))
      return url
    }),
  )
  done()
  for (const reply of replies) if (reply.status === 'rejected') showError(reply.reason)
  return replies.flatMap(reply => (reply.status === 'fulfilled' ? [reply.value] : []))
}
