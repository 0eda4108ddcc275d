import type { LiveRecord } from '@/server/live'
import { userInfo } from '@/session/member'
import { usePage } from '@/shell/use-page'

/** Opens the page that fits a live's state; false when there is none. */
export function useOpenLive() {
  const { push, replace } = usePage()
  return ({ id, status, anchor }: Pick<LiveRecord, 'id' | 'status'> & Partial<LiveRecord>, instead = false) => {
    const go = instead ? replace : push
    const isMine = anchor !== undefined && anchor.user_id === userInfo.value?.user_id
    if (status === 0) void go('live/pages/trailer/subscribe', { id })
    else if (status === 1) void go('live/pages/play/play', { record_id: id })
    else if (status === 2) void go(isMine ? 'live/pages/pusher/pusher' : 'live/pages/pull/pull', { record_id: id })
    else return false
    return true
  }
}
