import type { Programme, ProgrammeTab } from '@/families/ProgrammePage.vue'
import { scoreLevelApi } from '@/server/score-level'
import { inMallsWords, words } from '@/session/mall-config'
import { post, showError } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { cents } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'
import { askInfo, type FigureName, figuresOf, personOf } from './figures'

const named = (tab: ProgrammeTab) => ({ ...tab, name: inMallsWords(tab.name) })

const log = (title: string, figures: FigureName[], tabs: ProgrammeTab[]): Programme => ({
  title: () => inMallsWords(title),
  empty: '暂无记录',
  async load() {
    const info = await unlessRefused(askInfo(), showError)
    return { person: info && personOf(info), figures: info && figuresOf(info, figures), tabs: tabs.map(named) }
  },
})

export const exchanges = log(
  '兑换记录',
  ['我的分值', '兑换次数'],
  [
    {
      name: '兑换记录',
      ask: async page =>
        asRows(await post(scoreLevelApi.exchanges, { page }), row => ({
          time: row.created_at,
          timeText: '兑换时间',
          lines: [
            ['您已成功兑换智赋分销等级', unlessMissing`LV${row.exchange_level}`],
            ['已扣除分值', row.score_val, 'sum'],
          ] as const,
        })),
    },
  ],
)

export const purchases = log(
  '自购分值记录',
  ['我的分值', '消费金额'],
  [
    {
      name: '分值记录',
      ask: async page =>
        asRows(await post(scoreLevelApi.purchases, { page }), row => ({
          time: row.created_at,
          timeText: '消费时间',
          lines: [
            [
              unlessMissing`您消费了${row.money}元，已获得智赋分销分值` || '已获得智赋分销分值',
              unlessMissing`+${row.score_val}`,
              'sum',
            ],
            ['订单编号', row.order_no],
          ] as const,
        })),
    },
  ],
)

export const points = log(
  '积分记录',
  ['积分奖励', '佣金金额'],
  [
    {
      name: '积分记录',
      ask: async page =>
        asRows(await post(scoreLevelApi.commissions, { page }), row => ({
          time: row.created_at,
          timeText: '结算时间',
          lines: [
            [
              '您的佣金金额',
              unlessMissing`${row.total_direct_price ?? row.total_indirect_price}` &&
                `+${((cents(row.total_direct_price) + cents(row.total_indirect_price)) / 100).toFixed(2)}元`,
              'sum',
            ],
            [`您获得的${words.points}奖励`, unlessMissing`+${row.reward_score}`],
          ] as const,
        })),
    },
  ],
)

export const income = log(
  '我的收益',
  ['直推佣金 (元)', '间推佣金 (元)'],
  (['直推佣金', '间推佣金'] as const).map((name, at) => ({
    name,
    ask: async page =>
      asRows(await post(scoreLevelApi.commissions, { page, flag: at + 1 }), row => ({
        time: row.created_at,
        timeText: '结算时间',
        lines: [
          ['您的佣金金额', unlessMissing`${at ? row.total_indirect_price : row.total_direct_price}元`, 'sum'],
        ] as const,
      })),
  })),
)

export const promotion = log(
  '推广统计',
  ['推广总人数', '直推会员', '间推会员'],
  (['直推会员', '间推会员'] as const).map((name, at) => ({
    name,
    ask: async page =>
      asRows(await post(scoreLevelApi.recommended, { page, flag: at + 1 }), row => ({
        name: row.nickname || '默认用户',
        picture: row.avatar_url,
        id: row.user_id,
        lines: [
          ['消费金额', unlessMissing`${row.total_price}元`, 'sum'],
          ['邀请时间', row.created_at],
        ] as const,
      })),
  })),
)
