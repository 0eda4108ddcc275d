import { type Envelope, Refused } from '@/session/request'
import { toast } from '@/shell/feedback'

/** Says what the mall said to something done; its refusal ends the action, which says that one. */
export function told<Data>(reply: Envelope<Data>): Data {
  if (reply.code !== 0) throw new Refused(reply)
  toast(reply.msg)
  return reply.data
}
