import { contestApi } from '@/server/contest'
import { userInfo } from '@/session/member'
import { refreshProfile } from '@/session/profile'
import { askMall, showError } from '@/session/request'
import { keepReferrer } from '@/shared/goods/referrer'
import { usePage } from '@/shell/use-page'

/** Reports each visit by a contest's link to the mall, and keeps who shared the link as the visitor's referrer. */
export function useVisitReport() {
  const { query, onShow } = usePage()
  const { pk_share_user_id: share_user_id = '', pk_activity_type: activity_type = '' } = query
  keepReferrer(share_user_id)

  onShow(async () => {
    await refreshProfile()
    const visit_user_id = userInfo.value?.user_id
    if (visit_user_id) askMall(contestApi.reportVisit, { visit_user_id, share_user_id, activity_type }).catch(showError)
  })
}
