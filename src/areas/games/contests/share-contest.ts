import { contestApi, type ContestType } from '@/server/contest'
import { userInfo } from '@/session/member'
import { askMall, showError } from '@/session/request'
import { shareCard } from '@/session/share'
import { formatAddress } from '@/shell/address'

/** Registrations and orders of friends who open this link count for the member. */
export const helpLink = (type: ContestType, activityId: number, shownName: string | undefined) =>
  formatAddress('plugins2/pk/toHelp', {
    pk_share_user_id: userInfo.value?.user_id,
    pk_activity_id: activityId,
    pk_help_img: userInfo.value?.avatar,
    pk_help_name: shownName,
    pk_activity_type: type,
  })

/** Reports a link to the mall and shares it. */
export const shareContest = (activity_type: ContestType, link: () => string, title: string, picture?: string) =>
  shareCard(() => {
    const url = link()
    askMall(contestApi.reportShare, { activity_type, url }).catch(showError)
    return { title, path: url, picture }
  })
