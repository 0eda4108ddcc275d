import {
  type BlockData,
  type BlockKind,
  type ComposedPage,
  composedPage,
  type NavLink,
  type PageBlock,
  type RubikPicture,
  type Slide,
} from '../../src/server/page-block.ts'
import { posterApi } from '../../src/server/poster.ts'
import { answer, refuse, type Visit } from '../answer.ts'
import { groupOffers } from '../booking/offers.ts'
import { HOUR, now } from '../clock.ts'
import { offersFor } from '../coupons.ts'
import { pictures } from '../data/catalogue.ts'
import { findGoods, goodsCard, isLabelled, stock } from '../goods.ts'
import { merchantOf, merchants } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { courses } from '../school/courses.ts'

const RED = '#BC0100'

const block = <Kind extends BlockKind>(id: Kind, data: BlockData[Kind]) => ({ id, data }) as PageBlock

/** A slide with the banner of this number, from 1. */
const slide = (banner: number, url: string): Slide => ({
  picUrl: picture(pictures.banners[banner - 1]!),
  url,
  openType: 'navigate',
})

const icon = (name: keyof typeof pictures.nav, url: string, caption: string = name): NavLink => ({
  name: caption,
  icon: picture(pictures.nav[name]),
  url,
  openType: 'navigate',
})

/** A linked picture: the cube of this number, from 1. */
const cube = (cubeNumber: number, name: string, new_link_url: string): RubikPicture => ({
  picUrl: picture(pictures.cubes[cubeNumber - 1]!),
  name,
  link: { new_link_url, open_type: 'navigate' },
})

/** The mall's products in a mixed order: every 29th, again and again from the start. */
const mixed = stock.map((_, index) => stock[(index * 29 + 4) % stock.length]!)

const goods = (ids: number[], settings: Partial<BlockData['goods']> = {}) =>
  block('goods', { list: ids.map(id => goodsCard(findGoods(id))), listStyle: 2, showBuyBtn: 1, ...settings })

const label = (title: string, sub_title: string) => ({
  title,
  sub_title,
  goods_list: stock
    .filter(product => isLabelled(product, title))
    .slice(0, 10)
    .map(goodsCard),
})

const tabs = block('tag', {
  search: {
    searchShow: 1,
    placeholder: '羽绒服',
    background: RED,
    color: '#ffffff',
    textColor: '#767676',
    radius: 36,
  },
  tabs: {
    style: { color: '#ffdcd8', selColor: '#ffffff', background: RED },
    list: [
      // The home page itself, which needs no second request.
      { name: '推荐', type: 'home', url: { id: '' } },
      { name: '穿搭', type: 'home', url: { id: 2 } },
      { name: '数码', type: 'home', url: { id: 3 } },
      { name: '生活', type: 'home', url: { id: 4 } },
      { name: '学堂', type: 'course', url: { id: 1 } },
    ],
  },
})

const home = (visit: Visit): ComposedPage => ({
  name: '首页',
  page_data: [
    tabs,
    block('banner', {
      style: 1,
      height: 316,
      fill: 1,
      banners: [
        slide(1, '/pages/diy/diy?id=5'),
        slide(2, '/pages/goods/list?cat_id=5'),
        slide(3, '/pages/goods/list?cat_id=3'),
        slide(4, '/pages/goods/list?cat_id=71'),
        slide(5, '/pages/goods/list?cat_id=6'),
      ],
    }),
    block('nav', {
      rows: 2,
      columns: 5,
      color: '#333333',
      navs: [
        icon('秒杀', '/pages/diy/diy?id=6', '限时秒杀'),
        icon('拼团', '/mch/group-buy/list'),
        icon('优惠券', '/pages/coupon/list', '领券'),
        icon('签到', '/plugins/sign_in/sign_in'),
        icon('红包', '/mch/red_packet/index'),
        icon('附近门店', '/mch/o2o/index'),
        icon('直播', '/live/pages/index/index'),
        icon('课程', '/plugins/businessSchool/index'),
        icon('会员', '/pages/user/vipCenter'),
        icon('分类', '/pages/cat/cat', '全部分类'),
        icon('砍价', '/plugins2/bargain/index'),
        icon('夺宝', '/loot/zone/zone', '免费夺宝'),
        icon('接龙', '/plugins3/Solitaire/index', '社群接龙'),
        icon('预约', '/mch/appointment/index', '预约服务'),
        icon('家居', '/pages/goods/list?cat_id=5'),
        icon('美食', '/pages/goods/list?cat_id=7'),
        icon('话题', '/pages/topic/list'),
        icon('积分', '/pages/user/score/details'),
        icon('充值', '/pages/user/recharge/recharge'),
        icon('新品', '/pages/diy/diy?id=8'),
      ],
    }),
    goods([17, 29, 49, 13, 60, 35], { listStyle: 0 }),
    block('rubik', {
      style: 2,
      list: [
        cube(1, '限时秒杀', '/pages/diy/diy?id=6'),
        cube(4, '新品首发', '/pages/diy/diy?id=8'),
        cube(6, '每日鲜果', '/pages/goods/list?cat_id=71'),
      ],
    }),
    block('group', {
      list: groupOffers()
        .slice(0, 3)
        .map(({ group_buy_goods: { goods_id, price, people } }) => {
          const product = findGoods(goods_id)
          return {
            id: product.id,
            cover_pic: picture(product.pictures[0]!),
            productName: product.name,
            price,
            original_price: yuan(product.price),
            g_peopleNums: people,
          }
        }),
    }),
    block('coupon', { list: offersFor(visit) }),
    block('notice', {
      name: '公告',
      content: '满99元包邮，七天无理由退货。年终好物季进行中，优惠券每天十点更新。',
      textColor: '#555555',
      btnText: '知道了',
      btnWidth: 200,
      btnHeight: 44,
      btnRadius: 22,
      btnTextColor: '#ffffff',
      btnColor: RED,
    }),
    goods(mixed.slice(0, 40).map(({ id }) => id)),
  ],
})

const clothes = (): ComposedPage => ({
  name: '穿搭',
  page_data: [
    block('banner', {
      style: 2,
      height: 260,
      banners: [
        slide(1, '/pages/diy/diy?id=5'),
        slide(5, '/pages/goods/list?cat_id=6'),
        slide(2, '/pages/diy/diy?id=4'),
      ],
    }),
    block('topic', {
      style: 'normal',
      count: 2,
      logo_1: picture('headline.webp'),
      logo_2: picture('headline-high.webp'),
      icon: picture('hot.webp'),
      topic_list: [
        { title: '一件羽绒服的五种穿法', url: '/pages/topic/detail?id=1' },
        { title: '通勤包这样选，能装又好看', url: '/pages/topic/detail?id=2' },
      ],
    }),
    block('label-bar', {
      label_list: [
        label('热销', '大家都在买'),
        label('新品', '刚刚上架'),
        label('包邮', '件件包邮'),
        label('服饰', '四季衣橱'),
        label('鞋靴箱包', '出门有它'),
        label('美妆', '气色加分'),
      ],
    }),
  ],
})

const digital = (): ComposedPage => ({
  name: '数码',
  page_data: [
    block('video', { pic_url: picture('goods-26.webp'), url: picture('film.mp4') }),
    goods([24, 26, 29, 32, 34], { listStyle: 0 }),
    block('rubik', {
      style: 8,
      height: 316,
      list: [{ picUrl: picture('banner-3.webp'), name: '数码上新' }],
      hotspot: [
        {
          left: 0,
          top: 0,
          width: 60,
          height: 100,
          name: '去逛逛',
          link: { new_link_url: '/pages/goods/list?cat_id=3', open_type: 'navigate' },
        },
        {
          left: 60,
          top: 0,
          width: 40,
          height: 100,
          name: '看看笔记本',
          link: { new_link_url: '/pages/goods/detail?proId=26', open_type: 'navigate' },
        },
      ],
    }),
    goods([25, 27, 28, 30, 31, 33], {
      listStyle: -1,
      goodsStyle: 2,
      buyBtn: 'text',
      buyBtnStyle: 3,
      buyBtnText: '立即抢购',
      buttonColor: RED,
    }),
    block('image-text', {
      content: `<h2>买得放心</h2><p>每一台都有官方质保，七天内不喜欢可以退，坏了上门取件。</p><p><img src="${picture('store-7.webp')}"></p><p>也可以到门店里先摸一摸，再决定带哪一台回家。</p>`,
    }),
  ],
})

const life = (): ComposedPage => ({
  name: '生活',
  page_data: [
    block('topic', {
      style: 'list',
      topic_list: [
        { id: 3, title: '把客厅变成待得住的地方', read_count: 10_912, cover_pic: picture('store-11.webp'), layout: 1 },
        { id: 4, title: '一只铸铁锅能做多少道菜', read_count: 9_965, cover_pic: picture('goods-52.webp'), layout: 0 },
      ],
    }),
    goods([52, 49, 55, 54, 46, 45], { listStyle: 3, showBuyBtn: 0 }),
    block('course', { list: courses.slice(0, 5), listStyle: 4 }),
    block('empty', { height: 24 }),
    block('map', { location: '31.2304,121.4737', height: 360, paddingX: 24, paddingY: 24, backgroundColor: '#ffffff' }),
    goods([43, 44], { listStyle: 1 }),
  ],
})

const season = (): ComposedPage => ({
  name: '年终好物季',
  page_data: [
    block('search', { placeholder: '搜索好物', background: RED, color: '#ffffff', textColor: '#767676', radius: 36 }),
    block('banner', { style: 1, height: 338, banners: [slide(1, ''), slide(5, '/pages/goods/list?cat_id=6')] }),
    block('modal', {
      times: 1,
      list: [
        { picUrl: picture('pop-up-1.webp'), link: { url: '/pages/coupon/list', openType: 'navigate' } },
        { picUrl: picture('pop-up-2.webp'), link: { url: '/pages/coupon/list', openType: 'navigate' } },
      ],
    }),
    block('order-bro', { opened: 1, width: 400, background: '#000000', color: '#ffffff', opacity: 0.7, type: 1 }),
    goods([1, 20, 17, 29, 11, 47, 52, 60], { showGoodsTag: 1, goodsTagPicUrl: picture('sale.webp') }),
  ],
})

const isOnSale = (product: (typeof stock)[number]) => !product.isOffShelf && merchantOf(product).isOpen

/** Products below 56 % of their market price, the most reduced first. */
const reduced = () =>
  stock
    .filter(product => isOnSale(product) && product.price < 0.56 * product.marketPrice)
    .toSorted((one, other) => one.price / one.marketPrice - other.price / other.marketPrice)
    .map(({ id }) => id)

const flashSale = (): ComposedPage => ({
  name: '限时秒杀',
  page_data: [
    block('notice', { name: '公告', content: '限时特价，数量有限，售完即止。', textColor: '#555555' }),
    goods(reduced(), {
      listStyle: -1,
      showGoodsTag: 1,
      goodsTagPicUrl: picture('sale.webp'),
      buyBtn: 'text',
      buyBtnStyle: 3,
      buyBtnText: '去抢购',
      buttonColor: RED,
    }),
  ],
})

const novelties = (): ComposedPage => ({
  name: '新品首发',
  page_data: [goods(stock.filter(product => isOnSale(product) && isLabelled(product, '新品')).map(({ id }) => id))],
})

/** Every kind of block once, as a sample for those who compose pages. */
const everything = (visit: Visit): ComposedPage => {
  const blocks = [home(visit), clothes(), digital(), life(), season()].flatMap(({ page_data }) => page_data)
  const blockOfKind = new Map(blocks.map(part => [part.id, part]))
  blockOfKind.set(
    'tag',
    block('tag', {
      tabs: {
        list: [
          { name: '全部组件', type: 'home', url: { id: 7 } },
          { name: '课程', type: 'course', url: { id: 1 } },
        ],
      },
    }),
  )
  const offers = offersFor(visit).slice(0, 4)
  return {
    name: '全部组件',
    page_data: [
      block('diyHeader', { backgroundCol: '#fff7e8' }),
      ...blockOfKind.values(),
      block('coupon', { couponStyle: 1, list: offers }),
      block('coupon', {
        couponStyle: 3,
        list: merchants
          .filter(({ isOpen }) => isOpen)
          .map((shop, index) => ({
            shopName: shop.name,
            productList: stock
              .filter(product => merchantOf(product) === shop)
              .slice(0, 3)
              .map(({ pictures: [first], price }) => ({
                pic_url: picture(first!),
                pro_price: yuan(price),
              })),
            coupon_price: offers[index]!.sub_price,
            coupon_condition: `满${offers[index]!.min_price}可用`,
            receive: offers[index]!.is_receive === 1,
          })),
      }),
      block('seckillSlider', {
        countdown: HOUR - (now() % HOUR),
        period: (now() - (now() % HOUR)) * 1000,
        goods: reduced()
          .slice(0, 6)
          .map(id => findGoods(id))
          .map(({ pictures: [first], price, marketPrice }) => ({
            img: picture(first!),
            curPrice: yuan(price),
            price: yuan(marketPrice),
          })),
      }),
      block('moreGoods', { buyBtnStyle: 3, subscriptBool: true }),
    ],
  }
}

/** The composed pages by id. */
const pages: Record<string, ((visit: Visit) => ComposedPage) | undefined> = {
  '': home,
  1: home,
  2: clothes,
  3: digital,
  4: life,
  5: season,
  6: flashSale,
  7: everything,
  8: novelties,
}

answer(composedPage, ({ id }, visit) => (Object.hasOwn(pages, id) ? pages[id]!(visit) : refuse('页面不存在')))
answer(posterApi.countScan, () => null)
