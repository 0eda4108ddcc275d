import type { TextCode } from './endpoint'

/** An entry of the user centre's menus. */
export interface UserMenuItem {
  name: string
  icon_url: string
  /** An address. For "call": "tel=" and the number. */
  link_url: string
  /** "navigate", "web", "call", "scan_code" or "app". */
  open_type: TextCode
  /** For "web" the first value is the address. */
  params?: { value: string }[]
}

/** An amount in the assets bar. */
export interface AssetsEntry {
  name: string
  value: number | string
  link_url: string
  /** 1 for the mall's own currencies. */
  is_customize_currency?: number
  code?: string
}

/** The number of orders in one state. */
export interface OrderEntry {
  name: string
  icon_url: string
  num?: number
  link_url: string
}

/** Layouts of the header; any other value is the usual one. `pictured` uses `style_bg_pic_url`. */
export const HeadStyle = { centred: 2, pictured: 3 } as const

/** The line below the member's name; none for any other value. */
export const AccountLine = { id: 1, mobile: 2 } as const

/** Layouts of the menus; any other value is a grid. */
export const MenuStyle = { list: 1 } as const

export interface UserCenter {
  /** A `HeadStyle`. */
  top_style?: number
  top_pic_url?: string
  style_bg_pic_url?: string
  /** The avatar of members without one, in the whole app. */
  member_pic_url?: string
  /** An `AccountLine`. */
  account_show_type?: number
  is_assets_bar_status?: number
  assets_bar?: AssetsEntry[] | Record<string, AssetsEntry>
  is_order_bar_status?: number
  order_bar?: OrderEntry[]
  /** Both menus are shown unless they are switched off. Their styles are a `MenuStyle`. */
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
