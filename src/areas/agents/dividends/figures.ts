import { storeBonusApi } from '@/server/store-bonus'

/** A figure with daily values. */
interface Figure {
  ask: (typeof storeBonusApi)['turnoverChart']
  /** The field of a `StoreDay` that holds the value. */
  valueField: 'price' | 'count' | 'money'
  totalName: string
  dataTitle: string
  valueName: string
  tips: string
  /** The title of the page with all days. */
  title: string
}

/** Addresses of pages refer to a figure by its index here. */
const figures: readonly Figure[] = [
  {
    ask: storeBonusApi.turnoverChart,
    valueField: 'price',
    totalName: '总营业额',
    dataTitle: '营业数据',
    valueName: '营业额',
    tips: '店铺的营业收入统计',
    title: '总收入详情',
  },
  {
    ask: storeBonusApi.orderChart,
    valueField: 'count',
    totalName: '总订单数',
    dataTitle: '订单数据',
    valueName: '订单数量',
    tips: '店铺的会员订单统计',
    title: '总订单数详情',
  },
  {
    ask: storeBonusApi.commissionChart,
    valueField: 'money',
    totalName: '总收益',
    dataTitle: '总收益',
    valueName: '总收益',
    tips: '收益统计',
    title: '收益详情',
  },
  {
    ask: storeBonusApi.buyerChart,
    valueField: 'count',
    totalName: '下单总人数',
    dataTitle: '下单人数',
    valueName: '下单人数',
    tips: '店铺内的下单人数统计',
    title: '下单人数详情',
  },
  {
    ask: storeBonusApi.customerChart,
    valueField: 'count',
    totalName: '累计客户',
    dataTitle: '客户统计',
    valueName: '客户数量',
    tips: '客户统计',
    title: '客户人数详情',
  },
  {
    ask: storeBonusApi.returningBuyerChart,
    valueField: 'count',
    totalName: '复购人数',
    dataTitle: '复购客户统计',
    valueName: '复购人数',
    tips: '客户在店复购统计',
    title: '复购人数详情',
  },
]

/** `index` in addresses for the list of directly recommended stores. The next number is the list of indirect ones. */
export const DIRECT_STORES_INDEX = figures.length

export const figureAt = (index: string | undefined) => figures[Number(index)]
