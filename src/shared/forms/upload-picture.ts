import { identityApi } from '@/server/identity'
import type { Endpoint } from '@/server/endpoint'
import { hasLedToLogin, Refused } from '@/session/request'
import { cover } from '@/shell/cover'
import { uploadFile } from '@/session/upload-file'
import type { Upload } from '@/server/upload'
import { toast } from '@/shell/feedback'
import { choosePictures, compress } from '@/shell/pictures'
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
  if (reply?.code % 100 !== 0 || !reply.data?.url) throw new Refused(reply)
  if (reply.data.id) uploadIds.set({ ...uploadIds.get(), [reply.data.url]: reply.data.id })
  return reply.data.url
}

/** Lets the user choose pictures, uploads them, and resolves with the addresses of those that have arrived. */
export async function pickAndUpload(count = 1): Promise<string[]> {
  const files = await choosePictures(count)
  if (!files.length) return []
  const done = cover('上传中...')
  const replies = await Promise.allSettled(files.map(async file => uploadPicture(await compress(file))))
  done()
  // A lost network has been reported already.
  const isRefused = (reason: unknown) => reason instanceof Refused && !hasLedToLogin(reason)
  if (replies.some(reply => reply.status === 'rejected' && isRefused(reply.reason))) toast('上传图片失败')
  return replies.flatMap(reply => (reply.status === 'fulfilled' ? [reply.value] : []))
}
