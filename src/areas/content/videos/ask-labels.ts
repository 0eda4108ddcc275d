import { type LabelReply, shortVideoApi } from '@/server/short-video'
import { Refused, request } from '@/session/request'

/** Labels for videos, and how many a video may have. */
export async function askLabels(ask: { name?: string; is_recommend?: 1 | '' }) {
  const reply = await request(shortVideoApi.labels, ask)
  if (reply.code !== 0) throw new Refused(reply)
  const { list = [], allow_create_num } = reply as LabelReply
  return { list, maxLabels: Number(allow_create_num) || 0 }
}
