import { anchor, live, type LiveGoods, type LiveRecord, type RoomUser } from '@/server/live'
import { knownUser } from '@/session/profile'
import { get, Outdated, post } from '@/session/request'
import { must } from '@/shared/requests/use-action'
import { useLoad } from '@/shared/requests/use-load'
import { usePage } from '@/shell/use-page'

export interface LiveInfo {
  record: LiveRecord
  /** Who is asking. */
  me: RoomUser & { id: number }
  /** What the anchor is just showing. */
  goods?: LiveGoods
}

const CAMERA = 'live/pages/pusher/pusher'
const ROOM = 'live/pages/pull/pull'

/**
 * The live of this page. Whatever link was followed, its anchor ends up before the camera and nobody else does, and
 * everybody finds what has become of it.
 */
export function useLiveInfo() {
  const { path, query, after, replace } = usePage()
  const record_id = query.record_id ?? ''
  function leadTo(...to: Parameters<typeof replace>): never {
    void after(0, () => replace(...to))
    throw new Outdated()
  }
  return useLoad(async (): Promise<LiveInfo> => {
    const [{ record, user_info }, shown, user] = await Promise.all([
      get(live.userInfo, { record_id }),
      post(anchor.onScreen, { record_id }, { quiet: true }).catch(() => undefined),
      knownUser(),
    ])
    must(record, '直播不存在')
    const id = user?.user_id ?? 0
    const isAnchor = id === record.user_id
    if (record.status === 1) {
      if (path === CAMERA && !isAnchor) leadTo('live/pages/play/play', { record_id })
    } else if (isAnchor || record.status === 2) {
      const here = isAnchor ? CAMERA : ROOM
      if (path !== here) leadTo(here, { record_id })
    } else leadTo('live/pages/share/index', { id: record_id })
    return { record, me: { ...user_info, id }, goods: shown?.list?.[0] }
  })
}
