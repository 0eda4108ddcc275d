import type { Programme, ProgrammeRecord } from '@/families/ProgrammePage.vue'
import { stockAgentApi, type StockReward } from '@/server/stock'
import { askMall } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { unlessMissing } from '@/shared/texts/unless-missing'

/** The page of deliveries from an agent's stock to the agent. */
export const shipments = {
  showsTabs: true,
  statuses: ['待发货', '待收货', '已完成'],
  question: '确认收货',
  empty: '暂无记录',
  ask: async (page: number, type: number) =>
    asRows(await askMall(stockAgentApi.shipments, { page, type }), row => ({
      ...row,
      picture: row.cover_pic,
      goods: row.goods_name,
      note: `数量:${row.num ?? 0} 件`,
      receiver: unlessMissing`收货人:${[row.name, row.mobile].filter(Boolean).join(' ')}`,
      address: unlessMissing`地址:${row.address}`,
    })),
  receive: (order_id: number) => askMall(stockAgentApi.confirm, { order_id }, { loading: true }),
} as const

const rewardRow = (row: StockReward, status?: string): ProgrammeRecord => ({
  name: row.nickname,
  picture: row.avatar_url,
  id: row.user_id,
  time: row.created_at,
  status,
  lines: [
    ['商品名称', row.goods_name],
    ['订单金额', unlessMissing`${row.order_price}元`],
    ['订单编号', row.order_no],
    ['奖励', unlessMissing`${row.price}元`, 'large'],
  ],
})

/** The kinds of income, with the entry and `type` for each. */
const kinds = [
  { name: '货款收益', entry: stockAgentApi.goodsIncome, type: 0 },
  { name: '订货奖励', entry: stockAgentApi.orderRewards, type: 0 },
  { name: '平级奖励', entry: stockAgentApi.levelRewards, type: 1 },
  { name: '越级奖励', entry: stockAgentApi.levelRewards, type: 2 },
]

/** The page of an agent's income. */
export const income: Programme = {
  empty: '暂无记录',
  async load() {
    const info = await unlessRefused(askMall(stockAgentApi.info))
    return {
      figures: info && [
        { name: '总金额 (元)', value: info.total_price ?? '0' },
        { name: '昨日收益', value: `${info.yesterday_price ?? 0}元` },
        { name: '昨天总收益', value: `${info.yesterday_price ?? 0}元` },
        { name: '本周收益', value: `${info.week_price ?? 0}元` },
        { name: '本月收益', value: `${info.month_price ?? 0}元` },
      ],
      tabs: kinds.map(({ name, entry, type }) => ({
        name,
        ask: async page => asRows(await askMall(entry, { page, type }), row => rewardRow(row)),
      })),
    }
  },
}

const sample: StockReward = {
  avatar_url: '',
  nickname: '示例用户',
  user_id: 1,
  created_at: '2023-01-01 00:00:00',
  goods_name: '示例商品',
  order_price: '100.00',
  order_no: '示例订单0001',
  price: '10.00',
}

/** Sample data: no mall feeds this page. */
export const incomeSample: Programme = {
  load: async () => ({
    tabs: ['全部', ...kinds.map(({ name }) => name)].map(name => ({
      name,
      ask: async () => ({
        list: Array.from({ length: 9 }, (_, index) => rewardRow({ ...sample, user_id: index + 1 }, '货款收入')),
        page_count: 1,
      }),
    })),
  }),
}

/** Sample data: no mall feeds this page. */
export const incomeDetailSample = async () => [
  {
    title: '订单信息',
    facts: [
      { name: '订货奖金', value: '+10.00' },
      { name: '结算天数', value: '7天' },
      { name: '分佣时间', value: '2023-01-01 00:00:00' },
      { name: '结算时间', value: '2023-01-08 00:00:00' },
    ],
  },
  {
    facts: [
      { name: '订单编号', value: sample.order_no, copy: true },
      { name: '订单状态', value: '交易完成' },
    ],
  },
  {
    facts: [
      { name: '商品名称', value: sample.goods_name },
      { name: '付款金额', value: '100.00元' },
    ],
  },
]
