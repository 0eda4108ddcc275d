import { anchor, live, type LiveGoods, type LiveRecord, type RoomUser } from '@/server/live'
import { knownUser } from '@/session/profile'
import { get, Outdated } from '@/session/request'
import { useLoad } from '@/shared/requests/use-load'
import { usePage } from '@/shell/use-page'

export interface LiveInfo {
  record: LiveRecord
  /** Who is asking. */
  me: RoomUser & { id: number }
  /** What the anchor is just showing. */
  goods?: LiveGoods
}

/** The live of this page. Whatever link was followed, its anchor ends up before the camera and nobody else does. */
export function useLiveInfo(isForAnchor: boolean) {
  const { query, after, replace } = usePage()
  const record_id = query.record_id ?? ''
  function leadTo(...to: Parameters<typeof replace>): never {
    void after(0, () => replace(...to))
    throw new Outdated()
  }
  return useLoad(async (): Promise<LiveInfo> => {
    const [{ record, user_info }, shown, user] = await Promise.all([
      get(live.userInfo, { record_id }),
      get(anchor.onScreen, { record_id }, { quiet: true }).catch(() => undefined),
      knownUser(),
    ])
    const id = user?.user_id ?? 0
    const isAnchor = id === record.user_id
    const here = isAnchor ? 'live/pages/pusher/pusher' : 'live/pages/pull/pull'
    if (record.status === 0 && !isAnchor) leadTo('live/pages/trailer/subscribe', { id: record_id })
    if (record.status !== 1 && isAnchor !== isForAnchor) leadTo(here, { record_id })
    return { record, me: { ...user_info, id }, goods: shown?.list?.[0] }
  })
}
