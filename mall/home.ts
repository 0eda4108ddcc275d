import { index2, type BuilderPage, type NavLink, type RubikPicture, type Slide } from '../src/server/page-block.ts'
import { answer, refuse } from './answer.ts'
import { categories, pictures } from './catalogue.ts'
import { cardOf, findGoods, stock } from './goods.ts'
import { picture } from './pictures.ts'

const theme = '#BC0100'

const slide = (at: number, url: string): Slide => ({
  picUrl: picture(pictures.banners[at]!),
  url,
  openType: 'navigate',
})

const icon = (name: keyof typeof pictures.nav, url: string, caption: string = name): NavLink => ({
  name: caption,
  icon: picture(pictures.nav[name]),
  url,
  openType: 'navigate',
})

const cube = (at: number, name: string, url: string, place: [number, number, number, number]): RubikPicture => ({
  picUrl: picture(pictures.cubes[at]!),
  name,
  link: { new_link_url: url, open_type: 'navigate' },
  left: place[0],
  top: place[1],
  width: place[2],
  height: place[3],
})

const goodsBlock = (ids: number[], listStyle: number, goodsStyle = 1) => ({
  id: 'goods' as const,
  data: {
    list: ids.map(id => cardOf(findGoods(id))),
    listStyle,
    goodsStyle,
    showGoodsName: '1',
    showGoodsPrice: '1',
    showBuyBtn: 1,
    buyBtn: 'text',
    buyBtnStyle: 3,
    buyBtnText: '抢',
    buttonColor: theme,
  },
})

const tabs = {
  id: 'tag' as const,
  data: {
    search: {
      searchShow: 1,
      placeholder: '羽绒服  蓝牙耳机  山野鲜果',
      background: theme,
      color: '#ffffff',
      textColor: '#767676',
      radius: 36,
    },
    tabs: {
      style: { color: '#ffd9d5', selColor: '#ffffff', background: theme },
      list: [
        { name: '推荐', type: 'home', url: { id: '' } },
        { name: '穿搭', type: 'home', url: { id: 2 } },
        { name: '数码', type: 'home', url: { id: 3 } },
        { name: '生活', type: 'home', url: { id: 4 } },
        { name: '学堂', type: 'course', url: { id: 1 } },
      ],
    },
  },
}

const home = (): BuilderPage => ({
  name: '首页',
  page_data: [
    tabs,
    {
      id: 'banner',
      data: {
        style: 1,
        height: 316,
        fill: 1,
        banners: [
          slide(0, '/pages/diy/diy?id=2'),
          slide(1, '/pages/goods/list?cat_id=5'),
          slide(2, '/pages/diy/diy?id=3'),
          slide(3, '/pages/goods/list?cat_id=71'),
          slide(4, '/pages/goods/list?cat_id=6'),
        ],
      },
    },
    {
      id: 'nav',
      data: {
        rows: 2,
        columns: 5,
        navs: [
          icon('分类', '/pages/cat/cat'),
          icon('优惠券', '/pages/coupon/list', '领券'),
          icon('秒杀', '/plugins/seckill/index'),
          icon('拼团', '/mch/group-buy/list'),
        ],
      },
    },
    { id: 'notice', data: { icon: '', name: '公告', content: '会员日满二百减三十', btnText: '知道了' } },
    { id: 'coupon', data: {} },
    {
      id: 'rubik',
      data: {
        style: 2,
        list: [
          cube(0, '限时秒杀', '/plugins/seckill/index', [0, 0, 50, 100]),
          cube(2, '领券中心', '/pages/coupon/list', [50, 0, 50, 50]),
          cube(3, '新品首发', '/pages/goods/list', [50, 50, 50, 50]),
        ],
      },
    },
    goodsBlock(
      stock.slice(0, 40).map(({ id }) => id),
      2,
    ),
  ],
})

const pages: Record<string, (() => BuilderPage) | undefined> = { '': home, 1: home }

answer(index2, ({ id }) => (pages[id] ?? (() => refuse('页面不存在')))())
void categories
