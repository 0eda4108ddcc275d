import { type LiveRecord, LiveStatus } from '@/server/live'
import { userInfo } from '@/session/member'
import { usePage } from '@/shell/use-page'

/** Opens the page that fits a live's state; returns false when there is none. */
export function useOpenLive() {
  const { push, replace } = usePage()
  return (
    { id, status, anchor }: Pick<LiveRecord, 'id' | 'status'> & Partial<LiveRecord>,
    { replacesPage = false } = {},
  ) => {
    const open = replacesPage ? replace : push
    const isOwn = anchor !== undefined && anchor.user_id === userInfo.value?.user_id
    if (status === LiveStatus.announced) void open('live/pages/trailer/subscribe', { id })
    else if (status === LiveStatus.recorded) void open('live/pages/play/play', { record_id: id })
    else if (status === LiveStatus.running)
      void open(isOwn ? 'live/pages/pusher/pusher' : 'live/pages/pull/pull', { record_id: id })
    else return false
    return true
  }
}
