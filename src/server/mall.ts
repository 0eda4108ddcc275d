import { endpoint, type TextCode } from './endpoint'
import type { UserCenterConfig } from './user-centre'

/** One item of the bar at the foot of the top-level pages. */
export interface NavItem {
  url: string
  open_type: TextCode
  icon: string
  active_icon: string
  text: string
  color: string
  active_color: string
  /** The item stands higher than the others. */
  hump?: boolean
  /** A badge: this number, or a dot if `isDot` is set. */
  num?: number
  isDot?: number
  active?: boolean
}

/** `quick_navigation_style` of a menu that can't be opened. */
export const LOCKED_MENU = 2

/** The mall's settings. Where a comment doesn't say otherwise, 1 shows or allows what the field names. */
export interface MallSetting {
  name: string
  logo: string
  /** The page of the customer service, and the picture of the button that opens it. */
  web_service_url?: string
  web_service_pic?: string
  /** On product pages: the original price, struck through, and the number sold. */
  is_underline_price?: number
  is_sales?: number
  /** On the products of the category page. */
  is_show_cart?: number
  is_show_goods_name?: number
  is_show_sales_num?: number
  app_share_title?: string
  app_share_pic?: string
  app_share_desc?: string
  app_wechat_login?: number
  /** 1: the pages for bank cards are closed. */
  is_open_card?: number
  /** 0: the lives in the messaging app are closed. */
  is_open_mpwx_live?: number
  /** 1: delivery addresses have a town. */
  is_town?: number
  /** The floating buttons: back to top, the menu, and the customer service. */
  is_show_scroll_top?: number
  is_quick_navigation?: number
  quick_navigation_style?: number
  is_customer_services?: number
  /** Minutes in which an order has to be paid. */
  over_time?: number
  customer_services_pic?: string
  /** 1: visitors who come by a shared link have to log in. */
  is_share_mandatory_login?: number
}

/** Captions that the mall puts in place of a programme's own words. */
export type Captions = Record<string, string>

export interface MallConfig {
  mall_setting: { setting: MallSetting }
  navbar: { bottom_background_color: string; shadow?: boolean; navs: NavItem[] }
  /** The mall's own words for balance, points and red packets, and for the pages of the programmes. */
  get_text?: {
    balance_name?: string
    source_name?: string
    red_packet_name?: string
    area_customize_name_data?: Captions
    boss_customize_name_data?: Captions
    agent_customize_name_data?: Captions
    distribution_customize_name_data?: Captions
    promotion_center_data?: Captions
  }
  copyright?: { status: number; description: string; pic_url: string; link_url: string }
  global_color?: {
    is_show_statusbar?: number
    /** The theme colour. */
    textCol?: string
    btnCol?: string
    /** Background and text of the title bar. */
    navBg?: string
    navCol?: string
    /** The picture below the title bar. */
    imgUrl?: string
    /** The background of coupons. */
    couponImg?: string
  }
  /** Whether the settings page leads to the bank cards. */
  is_open_join_pay?: number
}

export const mallApi = {
  config: endpoint<void, MallConfig>('api/mall/mall-config'),
  userCentre: endpoint<void, { config: UserCenterConfig }>('api/mall/user-center-config'),
}
