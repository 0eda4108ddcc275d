import type { Endpoint } from '@/server/endpoint'
import type { Upload } from '@/server/upload'
import { apiRoot } from '@/settings'
import { toast } from '@/shell/feedback'
import { type Envelope, ownHeaders, send, Unanswered } from './request'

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
    return await send<Upload>(apiRoot + to.path, { method: 'POST', headers, body })
  } catch (error) {
    if (error instanceof Unanswered && !error.told) toast('网络不给力，请稍后再试~')
    throw error
  }
}
