import type { NearbyStore, StoreGoods, Whereabouts } from '../../src/server/shop.ts'
import { refuse } from '../answer.ts'
import { catalogue } from '../data/catalogue.ts'
import { findGoods, goodsOnSale, recordOf, type StockedGoods, stockElsewhere } from '../goods.ts'
import type { Seller } from '../merchants.ts'
import { picture } from '../pictures.ts'
import './store-goods.ts'

export interface Store extends Seller {
  /** The picture over its door. */
  sign: string
  /** The lowest category of `storeCategories` that it stands in. */
  category: number
  latitude: number
  longitude: number
  /** Behind province, city and district, which all stores share. */
  address: string
  mobile: string
  open_time: string
  close_time: string
  isOpen: boolean
  sales: number
  announcement: string
  content: string
  services: string[]
  /** The store's own goods categories; goods of a shelf's parts stand on the shelf, too. */
  shelves: { id: number; name: string; goods: number[]; parts?: { id: number; name: string; goods: number[] }[] }[]
}

/** Three levels: the digits of an id begin with its parent's. */
export const storeCategories = [
  { id: 1, name: '美食', pic_url: picture('nav-16.webp') },
  { id: 11, name: '家常菜', pic_url: picture('cat-26.webp') },
  { id: 111, name: '炖菜', pic_url: picture('cat-26.webp') },
  { id: 112, name: '点心', pic_url: picture('cat-25.webp') },
  { id: 12, name: '面包甜点', pic_url: picture('cat-34.webp') },
  { id: 121, name: '面包', pic_url: picture('cat-34.webp') },
  { id: 2, name: '饮品', pic_url: picture('cat-33.webp') },
  { id: 21, name: '咖啡', pic_url: picture('cat-33.webp') },
  { id: 211, name: '手冲咖啡', pic_url: picture('cat-33.webp') },
  { id: 3, name: '生鲜超市', pic_url: picture('cat-32.webp') },
  { id: 31, name: '水果店', pic_url: picture('cat-32.webp') },
  { id: 32, name: '便利超市', pic_url: picture('cat-35.webp') },
  { id: 4, name: '服饰', pic_url: picture('nav-17.webp') },
  { id: 41, name: '女装男装', pic_url: picture('cat-01.webp') },
  { id: 5, name: '美妆', pic_url: picture('cat-28.webp') },
  { id: 51, name: '护肤彩妆', pic_url: picture('cat-29.webp') },
  { id: 6, name: '数码家居', pic_url: picture('nav-18.webp') },
  { id: 61, name: '手机电脑', pic_url: picture('cat-12.webp') },
  { id: 62, name: '家具家饰', pic_url: picture('cat-22.webp') },
  { id: 7, name: '鲜花宠物', pic_url: picture('cat-27.webp') },
  { id: 71, name: '花店', pic_url: picture('cat-27.webp') },
  { id: 72, name: '宠物店', pic_url: picture('cat-39.webp') },
  { id: 8, name: '书店', pic_url: picture('cat-38.webp') },
  { id: 81, name: '独立书店', pic_url: picture('cat-38.webp') },
]

/** Whether a store stands in a category or in one below it. */
export const standsIn = ({ category }: Store, id: number | string) => String(category).startsWith(String(id))

/** What the mall sells, too, has a number and a stock of its own in each store: the store's number, then the mall's. */
const ownId = (storeId: number, goodsId: number) => (goodsId > 100 ? goodsId : storeId * 100 + goodsId)

const shelf = (id: number, name: string, goods: number[], parts?: Store['shelves'][number]['parts']) => ({
  id,
  name,
  goods: [...goods, ...(parts ?? []).flatMap(part => part.goods)],
  parts,
})

const store = (
  id: number,
  name: string,
  category: number,
  [latitude, longitude]: [number, number],
  address: string,
  [open_time, close_time]: [string, string],
  announcement: string,
  content: string,
  services: string[],
  shelves: Store['shelves'],
): Store => ({
  id,
  name,
  sign: `store-${id}.webp`,
  // The demo member helps out everywhere, so that one person can try both sides.
  clerks: [(id % 7) + 2, 1],
  category,
  latitude,
  longitude,
  address,
  mobile: `0571-8800${String(id).padStart(4, '0')}`,
  open_time,
  close_time,
  // Two of them rest, whatever the hour.
  isOpen: ![6, 9].includes(id),
  sales: 320 + ((id * 1373) % 5200),
  announcement,
  content,
  services,
  shelves: shelves.map(one => ({
    ...one,
    goods: one.goods.map(goods => ownId(id, goods)),
    parts: one.parts?.map(part => ({ ...part, goods: part.goods.map(goods => ownId(id, goods)) })),
  })),
})

/** A dozen stores within a walk or a short ride of one another. */
export const stores: Store[] = [
  store(
    1,
    '云杉里服饰',
    41,
    [30.2778, 120.1302],
    '文三路 188 号',
    ['10:00', '21:30'],
    '换季新品到店，欢迎来试',
    '两层楼的小店，一楼女装，二楼男装。可以免费改裤长，坐着喝杯茶等就好。',
    ['免费改裤长', '七天可退换'],
    [
      shelf(11, '外套', [1, 2, 3]),
      shelf(
        12,
        '上衣',
        [],
        [
          { id: 121, name: '衬衫T恤', goods: [4, 5, 6] },
          { id: 122, name: '毛衣卫衣', goods: [11, 12] },
        ],
      ),
      shelf(13, '裙裤', [7, 8, 9, 10]),
    ],
  ),
  store(
    2,
    '听泉咖啡',
    211,
    [30.2751, 120.1247],
    '文三路 100 号一楼',
    ['08:00', '22:00'],
    '工作日早上十点前，热饮第二杯半价',
    '临街的小店，豆子每周三自己烘。门口有三张桌子，欢迎带狗来坐。',
    ['满30减5', '自提免排队'],
    [
      shelf(
        21,
        '咖啡',
        [],
        [
          { id: 211, name: '意式', goods: [201, 202] },
          { id: 212, name: '手冲', goods: [204] },
        ],
      ),
      shelf(22, '不含咖啡', [203, 64]),
      shelf(23, '甜点', [205]),
      shelf(24, '带回家', [65, 49]),
    ],
  ),
  store(
    3,
    '山野鲜果',
    31,
    [30.2733, 120.1312],
    '学院路 62 号',
    ['07:30', '22:30'],
    '草莓今早到货，下午四点后打九折',
    '自己有两片果园，别的到产地挑。切好的水果一小时内送到。',
    ['坏果包赔', '30分钟送达'],
    [shelf(31, '当季', [301, 302, 303]), shelf(32, '整箱', [62, 63])],
  ),
  store(
    4,
    '麦田面包房',
    121,
    [30.2792, 120.1221],
    '翠苑一区 8 幢底商',
    ['07:00', '20:00'],
    '每天 7 点、11 点、16 点出炉',
    '只用面粉、黄油、盐和时间。卖完就关门，想吃什么可以先订。',
    ['当日现烤', '满30减5'],
    [shelf(41, '面包', [401, 402, 403]), shelf(42, '蛋糕', [404]), shelf(43, '伴手礼', [66, 67])],
  ),
  store(
    5,
    '纸上书房',
    81,
    [30.2701, 120.1266],
    '万塘路 30 号二楼',
    ['09:30', '21:00'],
    '周六下午有读书会，免费参加',
    '三千册旧书，一千册新书，还有靠窗的十二个座位。',
    ['可以代订', '免费包书'],
    [shelf(51, '书', [71]), shelf(52, '书桌', [45, 49])],
  ),
  store(
    6,
    '半亩花园',
    71,
    [30.2814, 120.1285],
    '教工路 205 号',
    ['09:00', '19:00'],
    '老板去看花了，周三回来',
    '鲜花隔天从产地来。不知道送什么，就说说收花的人。',
    ['附手写卡片', '市区包送'],
    [shelf(61, '花束', [601, 602]), shelf(62, '盆栽', [603, 54])],
  ),
  store(
    7,
    '澳粒数码',
    61,
    [30.2769, 120.1203],
    '文三路 398 号 1 层 106',
    ['10:00', '21:00'],
    '旧手机换新，最高抵 1200 元',
    '品牌授权店，柜台后面就是维修台，贴膜免费。',
    ['官方质保', '免费贴膜'],
    [shelf(71, '手机电脑', [24, 26, 27]), shelf(72, '耳机音响', [29, 30, 31]), shelf(73, '配件', [25, 28, 32])],
  ),
  store(
    8,
    '如贝美妆',
    51,
    [30.2722, 120.1358],
    '保俶北路 16 号',
    ['10:00', '22:00'],
    '到店免费试妆，请提前一小时预约',
    '可以先试再买。敏感肌请告诉店员，我们给你留小样。',
    ['免费试妆', '正品保障'],
    [shelf(81, '彩妆', [56, 57]), shelf(82, '护肤', [59, 60]), shelf(83, '洗护', [61])],
  ),
  store(
    9,
    '毛球球宠物',
    72,
    [30.2689, 120.1229],
    '古墩路 12 号',
    ['10:00', '20:00'],
    '今天带店里的猫去打疫苗，休息一天',
    '洗澡、寄养、猫粮狗粮。店里三只猫都可以摸，除了橘色那只。',
    ['上门接送', '洗护预约'],
    [shelf(91, '用品', [72]), shelf(92, '玩具', [70])],
  ),
  store(
    10,
    '炉边小馆',
    111,
    [30.2757, 120.1279],
    '文三路 126 号',
    ['10:30', '21:30'],
    '午市 11 点到 13 点半，两人套餐八八折',
    '六张桌子，一口大灶。红烧肉每天只做四十份。',
    ['满88减12', '30分钟送达'],
    [shelf(101, '招牌', [1001, 1002]), shelf(102, '点心', [1004]), shelf(103, '时蔬米饭', [1003, 1005])],
  ),
  store(
    11,
    '木与棉家居',
    62,
    [30.2838, 120.1176],
    '丰潭路 380 号 3 层',
    ['10:00', '21:30'],
    '沙发和床可以预约上门量尺寸',
    '样板间里的每一件都可以坐、可以躺、可以带走。',
    ['送货上楼', '免费安装'],
    [shelf(111, '家具', [43, 44]), shelf(112, '灯具', [45, 46]), shelf(113, '床品', [47, 48])],
  ),
  store(
    12,
    '小满超市',
    32,
    [30.2744, 120.1231],
    '文三路 90 号',
    ['06:30', '23:30'],
    '满 99 元免费送货上门',
    '楼下的超市，鸡蛋牛奶、碗筷毛巾都有。老人买米我们送上楼。',
    ['满88减12', '送货上门'],
    [shelf(121, '牛奶酒水', [68, 69]), shelf(122, '零食', [66, 67]), shelf(123, '日用', [48, 50, 23])],
  ),
]

for (const id of stores.flatMap(({ shelves }) => shelves.flatMap(({ goods }) => goods)))
  if (!goodsOnSale(id)) stockElsewhere([{ ...catalogue.find(goods => goods.id === id % 100)!, id }])

export const findStore = (id: number | string): Store =>
  stores.find(one => one.id === Number(id)) ?? refuse('门店不存在')

export const goodsOf = ({ shelves }: Store): StockedGoods[] => shelves.flatMap(({ goods }) => goods).map(findGoods)

/** The store that sells these goods. Whoever asks for goods of the mall itself is sent to the first one. */
export const storeOf = (goodsId: number | string): Store => findStore(Math.floor(findGoods(goodsId).id / 100) || 1)

const CENTRE = { lat: 30.2755, lng: 120.1262 }

/** A new store opens in the middle of the town; its owner has yet to fill the shelves. */
export function openStore(own: Pick<Store, 'name' | 'clerks' | 'category' | 'address' | 'mobile'>): Store {
  const opened = {
    ...own,
    id: stores.length + 1,
    sign: 'menu-store.webp',
    latitude: CENTRE.lat,
    longitude: CENTRE.lng,
    open_time: '09:00',
    close_time: '21:00',
    isOpen: true,
    sales: 0,
    announcement: '新店开张，欢迎光临',
    content: '',
    services: ['新店'],
    shelves: [],
  }
  stores.push(opened)
  return opened
}

/** Wherever on earth somebody is, they find themselves at some corner of this town. */
const corner = (degrees: number | string) => (((Number(degrees) * 100 + 0.5) % 1) - 0.5) / 50

/** Kilometres from a place in the town; from any other as if the town were there, whose middle is for the unknown. */
export function distanceTo({ latitude, longitude }: Store, { lat, lng }: Whereabouts): string {
  const isHere = Math.hypot(Number(lat) - CENTRE.lat, Number(lng) - CENTRE.lng) < 0.1
  const from = isHere
    ? { lat: Number(lat), lng: Number(lng) }
    : { lat: CENTRE.lat + corner(lat), lng: CENTRE.lng + corner(lng) }
  const radians = Math.PI / 180
  const [north, east] = [latitude - from.lat, (longitude - from.lng) * Math.cos(latitude * radians)]
  return (Math.hypot(north, east) * radians * 6371).toFixed(2)
}

/** The record that lists of goods carry. */
export function storeGoods(goods: StockedGoods): StoreGoods {
  const { use_attr, attr_groups = [], attr_list } = recordOf(goods)
  const only = { attr_group_id: 0, attr_group_name: '规格', attr_list: [{ attr_id: 0, attr_name: '默认' }] }
  return {
    id: goods.id,
    price: goods.price.toFixed(2),
    virtual_sales: goods.sales,
    goodsWarehouse: {
      name: goods.name,
      cover_pic: picture(goods.pictures[0]!),
      original_price: goods.marketPrice.toFixed(2),
    },
    use_attr,
    attr_groups: attr_groups.length ? attr_groups : [only],
    attr: attr_list,
  }
}

/** The record that lists of stores carry. */
export const nearbyStore = (one: Store, place: Whereabouts): NearbyStore => ({
  id: one.id,
  name: one.name,
  logo_img: picture(one.sign),
  distance: distanceTo(one, place),
  virtual_sales: one.sales,
  open_status: one.isOpen ? 1 : 0,
  service_list: one.services,
  goods_list: goodsOf(one).slice(0, 6).map(storeGoods),
})

/** Stores by their distance from a place. */
export const storesNear = (place: Whereabouts, among = stores): NearbyStore[] =>
  among.map(one => nearbyStore(one, place)).sort((one, other) => Number(one.distance) - Number(other.distance))
