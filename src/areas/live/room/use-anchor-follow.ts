import { reactive } from 'vue'
import { liveApi } from '@/server/live'
import { get, Refused, request } from '@/session/request'
import type { Loading } from '@/shared/requests/use-load'
import { useFollow } from '@/shared/requests/use-follow'
import { toast } from '@/shell/feedback'
import type { LiveInfo } from './use-live-info'

/** Follows the anchor, or no longer. */
export const useAnchorFollow = (info: Loading<LiveInfo>) =>
  reactive(
    useFollow(
      () => info.data?.me.is_focus,
      async follow => {
        const { record, me } = info.data!
        const ask = { record_id: record.id }
        // The mall toggles, and an earlier answer may have been lost: check the current state first.
        const { user_info } = await get(liveApi.visit, ask)
        if ((user_info.is_focus === 1) === follow) return
        const of = { category_id: record.category_id, anchor_id: record.anchor_id }
        const reply = await request('POST', liveApi.follow, { ...ask, ...of, user_id: me.id })
        const isKnown = reply.code === 1 && follow
        if (reply.code !== 0 && !isKnown) throw new Refused(reply)
        toast(follow && !isKnown ? '关注成功' : reply.msg)
      },
      () => '是否取消关注?',
    ),
  )

export type AnchorFollow = ReturnType<typeof useAnchorFollow>
