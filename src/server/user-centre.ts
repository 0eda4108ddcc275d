import type { Word } from './endpoint'
/** An entry of the user centre's menus. */
export interface UserMenuItem {
  name: string
  icon_url: string
  /** For "call" it holds "tel=" and the number. */
  link_url: string
  /** "navigate", "web", "call", "scan_code" or "app". */
  open_type: Word
  /** For "web" the first value is the address. */
  params?: { value: string }[]
}

/** Something the member holds. */
export interface AssetsEntry {
  name: string
  value: number | string
  link_url: string
  /** Set for one of the mall's own currencies. */
  is_customize_currency?: number
  code?: string
}

/** Orders in one state. */
export interface OrderEntry {
  name: string
  icon_url: string
  num?: number
  link_url: string
}

export interface UserCenter {
  /** 2: the avatar stands above the name; 3: the other background picture. */
  top_style?: number
  top_pic_url?: string
  style_bg_pic_url?: string
  /** Shown for everybody without an avatar, all over the app. */
  member_pic_url?: string
  /** 1: the member's id stands below the name; 2: the mobile number. */
  account_show_type?: number
  is_assets_bar_status?: number
  assets_bar?: AssetsEntry[] | Record<string, AssetsEntry>
  is_order_bar_status?: number
  order_bar?: OrderEntry[]
  /** Both menus show unless they are switched off; style 1 is a list, everything else a grid. */
  user_tool_menus?: UserMenuItem[]
  is_show_user_tool?: number
  user_tool_menu_title?: string
  user_tool_menu_style?: number
  menus?: UserMenuItem[]
  is_menu_status?: number
  menu_title?: string
  menu_style?: number
}

/** How the mall lays out the user centre. */
export interface UserCenterConfig {
  user_center?: UserCenter
}
