import { watchEffect } from 'vue'
import { bargainApi } from '@/server/bargain'
import { askMall } from '@/session/request'
import { useLoad } from '@/shared/requests/use-load'
import { usePage } from '@/shell/use-page'

/** Loads title and colour of the bargain pages. The colour is the page's background unless it is `plain`. */
export function useBargainLook(plain: () => boolean = () => false) {
  const { pageWindow } = usePage()
  const look = useLoad(() => askMall(bargainApi.settings))
  watchEffect(() => (pageWindow.background = plain() ? '#f7f7f7' : look.data?.color || '#e11e19'))
  return look
}
