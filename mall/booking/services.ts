import { type BookingField, ServiceType, type ServiceWay } from '../../src/server/booking.ts'
import { refuse } from '../answer.ts'
import { DAY, dayText, now } from '../clock.ts'
import type { CatalogueGoods } from '../data/catalogue.ts'
import { type StockedGoods, addUnlistedGoods } from '../goods.ts'

interface Service extends Pick<CatalogueGoods, 'id' | 'name' | 'subtitle' | 'category' | 'price'> {
  /** Files without their ending. */
  pictures: string[]
  variants: { name: string; values: string[] }
}

const asGoods = ({ pictures, variants: { name, values }, ...service }: Service): CatalogueGoods => ({
  ...service,
  marketPrice: Math.round(service.price * 1.3),
  // Made up, but always the same.
  sales: 60 + ((service.id * 31) % 700),
  stock: 60,
  unit: '次',
  brand: '',
  pictures: pictures.map(file => `${file}.webp`),
  attributes: [{ name, values: values.map(value => ({ name: value })) }],
  detail: [service.subtitle, '请按预约的时间到店，出示核销码即可。临时来不了，提前两小时告诉门店就好。'],
  tags: [],
})

/** Services of the stores. The id begins with the store's id. */
export const services: StockedGoods[] = addUnlistedGoods(
  [
    {
      id: 881,
      name: '头皮深层护理 60 分钟',
      subtitle: '先看头皮，再洗、按、敷，走的时候头是轻的',
      category: 61,
      price: 168,
      pictures: ['goods-61', 'store-8'],
      variants: { name: '护理师', values: ['高级', '资深'] },
    },
    {
      id: 882,
      name: '一对一化妆课 90 分钟',
      subtitle: '带上自己的化妆包，学一个每天都用得上的妆',
      category: 61,
      price: 239,
      pictures: ['goods-57', 'store-8'],
      variants: { name: '课程', values: ['日常妆', '约会妆'] },
    },
    {
      id: 281,
      name: '手冲咖啡体验课',
      subtitle: '三支豆子，三种冲法，喝完带走一包',
      category: 72,
      price: 98,
      pictures: ['fresh-pour', 'store-2'],
      variants: { name: '人数', values: ['一人', '两人同行'] },
    },
    {
      id: 481,
      name: '可颂烘焙小课',
      subtitle: '从折第一层黄油开始，烤好的六只都归你',
      category: 73,
      price: 128,
      pictures: ['fresh-croissant', 'store-4'],
      variants: { name: '人数', values: ['一人', '亲子'] },
    },
    {
      id: 681,
      name: '花束手作课',
      subtitle: '挑花、修枝、打螺旋，做一束带回家',
      category: 56,
      price: 158,
      pictures: ['fresh-roses', 'store-6'],
      variants: { name: '花材', values: ['当季鲜花', '玫瑰'] },
    },
    {
      id: 981,
      name: '猫狗洗护',
      subtitle: '洗澡、吹干、剪指甲，胆小的可以单独一间',
      category: 58,
      price: 89,
      pictures: ['goods-72', 'store-9'],
      variants: { name: '体型', values: ['小型', '中型', '大型'] },
    },
    {
      id: 1181,
      name: '沙发尺寸与布料咨询',
      subtitle: '带着户型图来，或者我们上门量',
      category: 51,
      price: 29,
      pictures: ['goods-43', 'store-11'],
      variants: { name: '时长', values: ['30 分钟', '60 分钟'] },
    },
  ].map(asGoods),
)

export const findService = (id: number | string) =>
  services.find(service => service.id === Number(id)) ?? refuse('该服务不存在或已下架')

/** The address in a poster's QR code. */
export const addressOf = (id: number | string) =>
  services.some(service => service.id === Number(id))
    ? `/mch/appointment/goods/detail?proId=${id}&appointment=123`
    : undefined

/** Pet care and the sofa consultation are also given at home. */
const HOME_SERVICES = [981, 1181]

export const waysOf = ({ id }: StockedGoods): ServiceWay[] => [
  { text: '到店', type: ServiceType.atStore },
  ...(HOME_SERVICES.includes(id) ? [{ text: '上门', type: ServiceType.atHome }] : []),
]

export const isAtHome = (type: number | string | undefined) => Number(type) === ServiceType.atHome

const dayAfter = (days: number) => dayText(now() + days * DAY)
export const today = () => dayAfter(0)

/** A store's questions for a booking. */
export const questions = (): BookingField[] => [
  { key: 'date', name: '预约日期', min: today(), max: dayAfter(14), default: dayAfter(1), is_required: 1 },
  {
    key: 'radio',
    name: '预约时段',
    list: ['上午', '下午', '晚上'].map(label => ({ label })),
    default: '',
    is_required: 1,
  },
  { key: 'text', name: '特别说明', hint: '如过敏、停车、几位同行', default: '', is_required: 0 },
]

/** The questions with sample answers, for a visit on an afternoon. */
export const answeredFor = (day: string): BookingField[] =>
  questions().map((field, index) => ({ ...field, value: [day, '下午', ''][index] }))

/** Refuses missing or invalid answers. */
export function checkAnswers(form: BookingField[]) {
  for (const { name, key, min = '', max = '', list, is_required } of questions()) {
    const value = form.find(field => field.name === name)?.value ?? ''
    if (!value && is_required) refuse(`${name}为必填项`)
    if (value && key === 'date' && (value < min || value > max)) refuse('该日期不可预约')
    if (value && list && !list.some(({ label }) => label === value)) refuse(`请重新选择${name}`)
  }
}
