import { watchEffect } from 'vue'
import { bargainApi } from '@/server/bargain'
import { get } from '@/session/request'
import { useLoad } from '@/shared/requests/use-load'
import { usePage } from '@/shell/use-page'

/** The mall's own colour behind its bargains, except while the page is `plain`. */
export function useBargainLook(plain: () => boolean = () => false) {
  const { window } = usePage()
  const look = useLoad(() => get(bargainApi.settings))
  watchEffect(() => (window.background = plain() ? '#f7f7f7' : look.data?.color || '#e11e19'))
  return look
}
