import type { IconName } from '@/shell/icons'
import { push, replace } from '@/shell/stack'

/** An icon with a caption that leads somewhere: in the bar of a goods page, or in its menu. */
export interface BarLink {
  icon: IconName
  text: string
  /** A number on the icon. */
  badge?: number
  open: () => unknown
}

export const homeLink: BarLink = { icon: 'home', text: '首页', open: () => replace('pages/index/index') }

export const serviceLink: BarLink = {
  icon: 'chat',
  text: '客服',
  open: () => push('pages/customerService/customerService'),
}

export const cartLink = (badge?: number): BarLink => ({
  icon: 'cart',
  text: '购物车',
  badge,
  open: () => push('pages/cart/index'),
})
