import type { Endpoint } from '@/server/endpoint'
import type { Upload } from '@/server/upload'
import { apiRoot } from '@/settings'
import { toast } from '@/shell/feedback'
import { type Envelope, ownHeaders, send, Unanswered } from './request'

/** On a slow network a film needs far longer than a question. */
const FILM_TIME_OUT = 10 * 60_000

/** Sends one file; resolves with what the server made of it. */
export async function uploadFile(
  to: Endpoint<FormData, Upload>,
  file: Blob,
  fileKeyName = 'file',
  fields: Record<string, string> = {},
): Promise<Envelope<Upload>> {
  const body = new FormData()
  for (const [key, value] of Object.entries(fields)) body.append(key, value)
  body.append(fileKeyName, file)
  // The form writes its own type; the mall takes files from members, whatever desk they sit at.
  const { 'content-type': _type, 'mch-access-token': _desk, 'x-source': _source, ...headers } = ownHeaders()
  try {
    const until = file.type.startsWith('video/') ? AbortSignal.timeout(FILM_TIME_OUT) : undefined
    return await send<Upload>(apiRoot + to.path, { method: 'POST', headers, body }, false, until)
  } catch (error) {
    if (error instanceof Unanswered && !error.told) toast(error.msg)
    throw error
  }
}
