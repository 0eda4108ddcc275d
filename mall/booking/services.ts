import { type BookingField, ServiceType, type ServiceWay } from '../../src/server/booking.ts'
import { refuse } from '../answer.ts'
import type { CatalogueGoods } from '../data/catalogue.ts'
import { DAY, dayText, now } from '../clock.ts'
import { type StockedGoods, addUnlistedGoods } from '../goods.ts'

const service = (
  id: number,
  name: string,
  subtitle: string,
  category: number,
  price: number,
  pictures: string[],
  choice: [name: string, ...values: string[]],
): CatalogueGoods => ({
  id,
  name,
  subtitle,
  category,
  price,
  marketPrice: Math.round(price * 1.3),
  sales: 60 + ((id * 31) % 700),
  stock: 60,
  unit: '次',
  brand: '',
  pictures: pictures.map(file => `${file}.webp`),
  attributes: [{ name: choice[0], values: choice.slice(1).map(name => ({ name })) }],
  detail: [subtitle, '请按预约的时间到店，出示核销码即可。临时来不了，提前两小时告诉门店就好。'],
  tags: [],
})

/** Services of the stores. The id begins with the store's id. */
export const services: StockedGoods[] = addUnlistedGoods([
  service(
    881,
    '头皮深层护理 60 分钟',
    '先看头皮，再洗、按、敷，走的时候头是轻的',
    61,
    168,
    ['goods-61', 'store-8'],
    ['护理师', '高级', '资深'],
  ),
  service(
    882,
    '一对一化妆课 90 分钟',
    '带上自己的化妆包，学一个每天都用得上的妆',
    61,
    239,
    ['goods-57', 'store-8'],
    ['课程', '日常妆', '约会妆'],
  ),
  service(
    281,
    '手冲咖啡体验课',
    '三支豆子，三种冲法，喝完带走一包',
    72,
    98,
    ['fresh-pour', 'store-2'],
    ['人数', '一人', '两人同行'],
  ),
  service(
    481,
    '可颂烘焙小课',
    '从折第一层黄油开始，烤好的六只都归你',
    73,
    128,
    ['fresh-croissant', 'store-4'],
    ['人数', '一人', '亲子'],
  ),
  service(
    681,
    '花束手作课',
    '挑花、修枝、打螺旋，做一束带回家',
    56,
    158,
    ['fresh-roses', 'store-6'],
    ['花材', '当季鲜花', '玫瑰'],
  ),
  service(
    981,
    '猫狗洗护',
    '洗澡、吹干、剪指甲，胆小的可以单独一间',
    58,
    89,
    ['goods-72', 'store-9'],
    ['体型', '小型', '中型', '大型'],
  ),
  service(
    1181,
    '沙发尺寸与布料咨询',
    '带着户型图来，或者我们上门量',
    51,
    29,
    ['goods-43', 'store-11'],
    ['时长', '30 分钟', '60 分钟'],
  ),
])

export const findService = (id: number | string) =>
  services.find(one => one.id === Number(id)) ?? refuse('该服务不存在或已下架')

/** The address in a poster's QR code. */
export const addressOf = (id: number | string) =>
  services.some(one => one.id === Number(id)) ? `/mch/appointment/goods/detail?proId=${id}&appointment=123` : undefined

/** Pet care and sofa cleaning are also available at home. */
export const waysOf = ({ id }: StockedGoods): ServiceWay[] => [
  { text: '到店', type: ServiceType.atStore },
  ...(id > 900 ? [{ text: '上门', type: ServiceType.atHome }] : []),
]

export const isAtHome = (type: number | string | undefined) => Number(type) === ServiceType.atHome

const day = (later: number) => dayText(now() + later * DAY)
export const today = () => day(0)

/** A store's questions for a booking. */
export const questions = (): BookingField[] => [
  { key: 'date', name: '预约日期', min: today(), max: day(14), default: day(1), is_required: 1 },
  {
    key: 'radio',
    name: '预约时段',
    list: ['上午', '下午', '晚上'].map(label => ({ label })),
    default: '',
    is_required: 1,
  },
  { key: 'text', name: '特别说明', hint: '如过敏、停车、几位同行', default: '', is_required: 0 },
]

/** Sample answers for a visit on an afternoon. */
export const answeredFor = (day: string): BookingField[] =>
  questions().map((field, at) => ({ ...field, value: [day, '下午', ''][at] }))

/** Refuses missing or invalid answers. */
export function checkAnswers(form: BookingField[]) {
  for (const { name, key, min = '', max = '', list, is_required } of questions()) {
    const value = form.find(field => field.name === name)?.value ?? ''
    if (!value && is_required) refuse(`${name}为必填项`)
    if (value && key === 'date' && (value < min || value > max)) refuse('该日期不可预约')
    if (value && list && !list.some(({ label }) => label === value)) refuse(`请重新选择${name}`)
  }
}
