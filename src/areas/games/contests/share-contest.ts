import { contestApi } from '@/server/contest'
import { userInfo } from '@/session/member'
import { get, tell } from '@/session/request'
import { shareCard } from '@/session/share'
import { formatAddress } from '@/shell/address'

/** Whoever opens it brings the member customers and sales from then on. */
export const helpLink = (type: 1 | 2, activityId: number, name: string | undefined) =>
  formatAddress('plugins2/pk/toHelp', {
    pk_share_user_id: userInfo.value?.user_id,
    pk_activity_id: activityId,
    pk_help_img: userInfo.value?.avatar,
    pk_help_name: name,
    pk_activity_type: type,
  })

/** Tells the mall of a link, and hands it to the phone. */
export const shareContest = (activity_type: 1 | 2, link: () => string, title: string, picture?: string) =>
  shareCard(() => {
    const url = link()
    get(contestApi.reportShare, { activity_type, url }).catch(tell)
    return { title, path: url, picture }
  })
