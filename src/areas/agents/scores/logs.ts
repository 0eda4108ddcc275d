import type { Programme, ProgrammeTab } from '@/families/ProgrammePage.vue'
import { Referral } from '@/server/customer'
import { scoreLevelApi } from '@/server/score-level'
import { words } from '@/session/mall-config'
import { askMall, showError } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { inMallsWords } from '@/shared/texts/in-malls-words'
import { cents } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'
import { askInfo, type FigureName, figuresOf, personOf } from './figures'

/** A page with the member, figures and a list of records. With tabs, it shows only the figures above them. */
const logPage = (title: string, figures: FigureName[], tabs: ProgrammeTab[]): Programme => ({
  title: () => inMallsWords(title),
  empty: '暂无记录',
  async load() {
    const info = await unlessRefused(askInfo(), showError)
    const person = info && tabs.length === 1 ? personOf(info) : undefined
    return { person, figures: info && figuresOf(info, figures), tabs }
  },
})

export const exchanges = logPage(
  '兑换记录',
  ['我的分值', '兑换次数'],
  [
    {
      name: '',
      ask: async page =>
        asRows(await askMall(scoreLevelApi.exchanges, { page }), row => ({
          time: row.created_at,
          timeText: '',
          lines: [
            ['您已成功兑换智赋分销等级', unlessMissing`LV${row.exchange_level}`],
            ['已扣除分值', row.score_val, 'large'],
          ] as const,
        })),
    },
  ],
)

export const purchases = logPage(
  '自购分值记录',
  ['我的分值', '消费金额'],
  [
    {
      name: '',
      ask: async page =>
        asRows(await askMall(scoreLevelApi.purchases, { page }), row => ({
          time: row.created_at,
          timeText: '',
          lines: [
            [
              unlessMissing`您消费了${row.money}元，已获得智赋分销分值` || '已获得智赋分销分值',
              unlessMissing`+${row.score_val}`,
              'large',
            ],
            ['订单编号', row.order_no],
          ] as const,
        })),
    },
  ],
)

export const points = logPage(
  '积分记录',
  ['积分奖励', '佣金金额'],
  [
    {
      name: '',
      ask: async page =>
        asRows(await askMall(scoreLevelApi.commissions, { page }), row => ({
          time: row.created_at,
          timeText: '',
          lines: [
            [
              '您的佣金金额',
              unlessMissing`${row.total_direct_price ?? row.total_indirect_price}` &&
                `+${(cents(row.total_direct_price) + cents(row.total_indirect_price)) / 100}元`,
              'large',
            ],
            [`您获得的${words.points}奖励`, unlessMissing`+${row.reward_score}`],
          ] as const,
        })),
    },
  ],
)

export const income = logPage(
  '我的收益',
  ['直推佣金 (元)', '间推佣金 (元)'],
  ([Referral.direct, Referral.indirect] as const).map(referral => ({
    name: referral === Referral.direct ? '直推佣金' : '间推佣金',
    ask: async page =>
      asRows(await askMall(scoreLevelApi.commissions, { page, flag: referral }), row => ({
        time: row.created_at,
        timeText: '',
        lines: [
          [
            '您的佣金金额',
            unlessMissing`${referral === Referral.direct ? row.total_direct_price : row.total_indirect_price}元`,
            'large',
          ],
        ] as const,
      })),
  })),
)

export const promotion = logPage(
  '推广统计',
  ['推广总人数', '直推会员', '间推会员'],
  ([Referral.direct, Referral.indirect] as const).map(referral => ({
    name: referral === Referral.direct ? '直推会员' : '间推会员',
    ask: async page =>
      asRows(await askMall(scoreLevelApi.recommended, { page, flag: referral }), row => ({
        name: row.nickname || '默认用户',
        picture: row.avatar_url,
        id: row.user_id,
        lines: [
          ['消费金额', unlessMissing`${row.total_price}元`, 'large'],
          ['邀请时间', row.created_at],
        ] as const,
      })),
  })),
)
