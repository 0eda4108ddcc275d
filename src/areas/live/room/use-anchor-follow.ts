import { live, type LiveRecord } from '@/server/live'
import { knownUser } from '@/session/profile'
import { Refused, request } from '@/session/request'
import { useFollow } from '@/shared/requests/use-follow'
import { toast } from '@/shell/feedback'

/** Whether the member follows the anchor. The mall turns what stands there, so one state serves the whole room. */
export const useAnchorFollow = (record: () => LiveRecord | undefined, isFollowed: () => number | undefined) =>
  useFollow(
    isFollowed,
    async follow => {
      const { id, category_id, anchor_id } = record()!
      const user_id = Number((await knownUser())?.user_id)
      const reply = await request('POST', live.focus, { user_id, record_id: id, category_id, anchor_id })
      // Code 1: followed already.
      const isKnown = reply.code === 1 && follow
      if (reply.code !== 0 && !isKnown) throw new Refused(reply)
      toast(follow && !isKnown ? '关注成功' : reply.msg)
    },
    () => '是否取消关注?',
  )
