/*
 * Answers the request for the mall's general settings: switches, the bar of tabs, the names of the
 * currencies and the title colours. `tab` builds the entries of the bar. The colours are chosen
 * from the environment at load, so a change needs a restart.
 */
import { mallApi, type NavItem } from '../src/server/mall.ts'
import { answer } from './answer.ts'
import { MINUTE } from './clock.ts'
import { TIME_TO_PAY } from './orders.ts'
import { picture } from './pictures.ts'

/**
 * One icon name stands for two pictures: `home` needs both `bar-home.webp` and `bar-home-on.webp`.
 */
const tab = (text: string, icon: string, url: string): NavItem => ({
  url,
  open_type: 'redirect',
  icon: picture(`bar-${icon}.webp`),
  active_icon: picture(`bar-${icon}-on.webp`),
  text,
  color: '#666666',
  active_color: '#BC0100',
})

/**
 * `MALL_COLOURS=1 npm start` gives the programmes' pages title bars with their own colours, and pictures at the top.
 */
const ownColours = process.env.MALL_COLOURS
  ? { navBg: '#BC0100', navCol: '#FFFFFF', imgUrl: picture('user-top.webp') }
  : {}

// `over_time` is derived from the orders' own limit, so the two can't drift apart: a limit of 30 *
// MINUTE is sent as 30. `global_color` is an empty object unless `MALL_COLOURS` is set, and any
// text sets it, even "0".
answer(mallApi.config, () => ({
  mall_setting: {
    setting: {
      name: 'Orvane',
      logo: picture('logo.webp'),
      web_service_url: '/mall/service-desk',
      is_underline_price: 1,
      is_sales: 1,
      is_show_cart: 1,
      is_show_goods_name: 1,
      is_show_sales_num: 1,
      app_share_title: 'Orvane 商城，好物都在这里',
      app_share_pic: picture('banner-1.webp'),
      app_wechat_login: 1,
      is_open_card: 0,
      is_town: 1,
      is_show_scroll_top: 1,
      is_quick_navigation: 1,
      is_customer_services: 1,
      over_time: TIME_TO_PAY / MINUTE,
    },
  },
  navbar: {
    bottom_background_color: '#ffffff',
    navs: [
      tab('首页', 'home', '/pages/index/index'),
      tab('分类', 'category', '/pages/cat/cat'),
      tab('购物车', 'cart', '/pages/cart/index'),
      tab('我的', 'user', '/pages/user/index'),
    ],
  },
  get_text: { balance_name: '余额', source_name: '积分', red_packet_name: '红包' },
  copyright: { status: 1, description: 'Orvane 商城', pic_url: '', link_url: '' },
  global_color: ownColours,
  is_open_join_pay: 1,
}))
