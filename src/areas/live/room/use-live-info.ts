import { liveApi, type LiveRecord, type RoomUser, LiveStatus } from '@/server/live'
import { ensureProfile } from '@/session/profile'
import { askMall, Outdated } from '@/session/request'
import { must } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

export interface LiveInfo {
  record: LiveRecord
  /** The member who is logged in, with the name and picture that others see in the room. */
  me: RoomUser & { id: number }
}

/** True for lives with and without a recording, and for expired announcements. */
export const hasEnded = ({ status }: LiveRecord) => status === LiveStatus.recorded || status < LiveStatus.announced

/** The live that this phone broadcasts: it continues after a page reload. */
export const liveOnThisPhone = storedInTab<number>('filmedLive')

const ANCHOR_PAGE = 'live/pages/pusher/pusher'
const VIEWER_PAGE = 'live/pages/pull/pull'

/** Continues a live of the member's own on this phone. */
export function useResumeLive() {
  const { push } = usePage()
  return (record_id: number) => {
    liveOnThisPhone.set(record_id)
    return push(ANCHOR_PAGE, { record_id })
  }
}

/**
 * Loads the page's live. Links may open the wrong page: anchors are led to the camera, viewers to the room, the
 * announcement or the recording.
 */
export function useLiveInfo() {
  const { path, query, after, replace } = usePage()
  const record_id = query.record_id ?? ''
  function redirect(...to: Parameters<typeof replace>): never {
    void after(0, () => replace(...to))
    // Ends loading without a message.
    throw new Outdated()
  }
  return useLoad(async (options): Promise<LiveInfo> => {
    const [{ record, user_info }, user] = await Promise.all([
      askMall(liveApi.visit, { record_id }, options),
      ensureProfile(),
    ])
    must(record, '直播不存在')
    const id = user?.user_id ?? 0
    const isAnchor = id === record.user_id
    if (hasEnded(record)) {
      if (path === ANCHOR_PAGE && !isAnchor) redirect('live/pages/play/play', { record_id })
    } else if (isAnchor || record.status === LiveStatus.running) {
      const ownPage = isAnchor ? ANCHOR_PAGE : VIEWER_PAGE
      if (path !== ownPage) redirect(ownPage, { record_id })
      // A link must neither start the camera nor take the live over from another phone. The anchor centre offers to
      // continue here.
      if (isAnchor && record.status === LiveStatus.running && liveOnThisPhone.get() !== record.id)
        redirect('live/pages/center/center')
      // A running live goes on without its chat: only here can the anchor end it.
      if (isAnchor && record.status !== LiveStatus.running) must(record.im_group_id, '初始化直播间缺少参数')
    } else redirect('live/pages/share/index', { id: record_id })
    const me = { ...user_info, id }
    me.nickname ||= me.account
    // Others see the anchor's profile, not the member's own name and picture.
    if (isAnchor) {
      me.nickname = record.anchor?.nick_name || me.nickname
      me.avatar_url = record.anchor?.head_img || me.avatar_url
    }
    return { record, me }
  })
}
