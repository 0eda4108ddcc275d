import { mallSetting } from '@/session/mall-config'
import type { IconName } from '@/shell/icons'
import { usePage } from '@/shell/use-page'

/** An icon link in the bar or the menu of a product page. */
export interface BarLink {
  icon: IconName
  text: string
  /** The mall's own picture. It replaces the icon. */
  picture?: string
  /** A number on the icon. */
  badge?: number
  open: () => unknown
}

/** The links of most product pages. */
export function useBarLinks() {
  const { push, returnTo } = usePage()
  return {
    home: { icon: 'home', text: '首页', open: () => returnTo('pages/index/index') } satisfies BarLink,
    user: { icon: 'user', text: '我的', open: () => push('pages/user/index') } satisfies BarLink,
    service: {
      icon: 'chat',
      text: '客服',
      picture: mallSetting.value?.web_service_pic,
      open: () => push('pages/customerService/customerService'),
    } satisfies BarLink,
    cart: (badge?: number): BarLink => ({ icon: 'cart', text: '购物车', badge, open: () => push('pages/cart/index') }),
  }
}
