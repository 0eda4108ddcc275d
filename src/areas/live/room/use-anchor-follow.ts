import { reactive } from 'vue'
import { liveApi, type LiveRecord, LiveStatus, type RoomUser } from '@/server/live'
import { askMall, Refused, request } from '@/session/request'
import { useFollow } from '@/shared/requests/use-follow'
import type { Loading } from '@/shared/requests/use-load'
import { toast } from '@/shell/feedback'
import type { LiveInfo } from './use-live-info'

/** The mall's code when the member follows the anchor already. */
const FOLLOWED_ALREADY = 1

/** 1: the member follows the anchor. For recordings, malls may say so only in the anchor's record. */
const followFlag = (record: LiveRecord, member?: Partial<RoomUser>) => member?.is_focus ?? record.anchor?.is_focus

/** The button that follows the live's anchor. */
export const useAnchorFollow = (info: Loading<LiveInfo>) =>
  reactive(
    useFollow(
      () => info.data && followFlag(info.data.record, info.data.me),
      async follow => {
        const { record, me } = info.data!
        const params = { record_id: record.id }
        // The mall toggles, and an earlier answer may have been lost: check the current state first.
        const latest = await askMall(liveApi.visit, params)
        if ((followFlag(latest.record, latest.user_info) === 1) === follow) return
        const { category_id, anchor_id } = record
        const reply = await request(liveApi.follow, { ...params, category_id, anchor_id, user_id: me.id })
        const wasFollowed = reply.code === FOLLOWED_ALREADY && follow
        if (reply.code !== 0 && !wasFollowed) throw new Refused(reply)
        // In a running live the button says enough.
        if (wasFollowed || record.status !== LiveStatus.running) toast(follow && !wasFollowed ? '关注成功' : reply.msg)
      },
      () => ({ title: '提示', text: '是否取消关注?' }),
    ),
  )

export type AnchorFollow = ReturnType<typeof useAnchorFollow>
