import type { Endpoint } from '@/server/endpoint'
import type { Upload } from '@/server/upload'
import { apiRoot } from '@/settings'
import { topPage } from '@/shell/stack'
import { type Envelope, leadToLogin, ownHeaders, send } from './request'
import { session } from './session'

/** On a slow network a video takes far longer than other requests, and so do nine photos that are sent together. */
const VIDEO_TIME_OUT = 10 * 60_000
const PICTURE_TIME_OUT = 3 * 60_000

/** Uploads one file. */
export async function uploadFile(
  to: Endpoint<FormData, Upload>,
  file: Blob,
  fileKeyName = 'file',
  fields: Record<string, string> = {},
): Promise<Envelope<Upload>> {
  const body = new FormData()
  for (const [key, value] of Object.entries(fields)) body.append(key, value)
  body.append(fileKeyName, file)
  const token = session.token.get()
  const page = topPage()
  // The browser sets the content type of a form. Uploads belong to the member, so the login to a merchant's desk and
  // the source of a shared link are left out.
  const { 'content-type': _type, 'mch-access-token': _desk, 'x-source': _source, ...headers } = ownHeaders()
  const until = AbortSignal.timeout(file.type.startsWith('video/') ? VIDEO_TIME_OUT : PICTURE_TIME_OUT)
  const reply = await send<Upload>(apiRoot + to.path, { method: 'POST', headers, body }, { until })
  // Asks for a login unless another one has begun meanwhile. `stays`: the form with the file stays open.
  if (page && token === session.token.get()) leadToLogin(reply.code, page, { isTap: true, stays: true })
  return reply
}
