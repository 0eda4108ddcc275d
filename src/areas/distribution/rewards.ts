import { asRows } from '@/shared/requests/as-rows'
import type { Programme } from '@/families/ProgrammePage.vue'
import {
  distributionApi,
  incomeApi,
  aiGroupBuyApi,
  type RewardRecord,
  scoreApi,
  AI_COMMISSION,
  PointsStatus,
} from '@/server/distribution'
import { MoneyDirection } from '@/server/wallet'
import { words } from '@/session/mall-config'
import { get, post } from '@/session/request'
import { rightsOf } from '@/shared/programmes/rights'
import { unlessRefused } from '@/shared/requests/refusals'
import { must } from '@/shared/requests/use-action'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'

type Line = readonly [name: string, value: string | undefined]

const logs = { rebuy: 'rebuyRewards', subsidy: 'subsidies', team: 'teamRewards' } as const

/** The page with the monthly rewards of one kind. */
const reward = (kind: keyof typeof logs, lines: (row: RewardRecord) => Line[]): Programme => ({
  async load() {
    const { info } = await get(distributionApi.info)
    must(info, '暂无数据')
    return {
      person: {
        name: `推荐人: ${info.parent_name ?? ''}`,
        picture: info.avatar_url,
        facts: [info.parent_level_name ?? '', info.mobile ?? ''].filter(Boolean),
      },
      figures: [
        { name: '累计奖励', value: `¥${info[`${kind}_total_price`] ?? 0}` },
        { name: '上月发放奖励', value: `¥${info[`${kind}_last_price`] ?? 0}` },
      ],
      tabs: [
        {
          name: '奖励明细',
          async ask(page) {
            const reply = await get(distributionApi[logs[kind]], { page })
            return asRows(reply, row => ({
              lines: [
                ...lines(row),
                ['奖励时间', row.created_at] as const,
                ['奖励金额', unlessMissing`+${row.price}元`, 'sum'] as const,
              ],
            }))
          },
        },
      ],
    }
  },
})

export const rebuy = reward('rebuy', row => [
  ['结算月份', row.month],
  ['订单总金额', unlessMissing`${row.total_order_price}元`],
  ['商品总数量', `${row.total_order_goods_num || 0}件`],
])
export const subsidy = reward('subsidy', row => [
  ['结算月份', row.month],
  ['新增团队人数', unlessMissing`${row.team_new_count}人`],
])
export const team = reward('team', () => [])

export const rights = rightsOf(
  async () => (await get(distributionApi.info)).info,
  async () => (await get(distributionApi.levels)).list,
)

/** The member's points: given, pending and expired. */
export const points: Programme = {
  title: () => `${words.points}宝`,
  empty: '暂无记录',
  async load() {
    const held = await unlessRefused(get(scoreApi.info))
    return {
      person: held && {
        name: held.nickname,
        picture: held.avatar_url,
        facts: [unlessMissing`账号ID: ${held.user_id}`],
      },
      figures: held && [
        { name: `累计${words.points}`, value: String(held.total_score ?? 0) },
        { name: `可用${words.points}`, value: String(held.score ?? 0) },
        { name: `已用${words.points}`, value: String(held.use_score ?? 0) },
      ],
      tabs: ['已发放', '待发放', '已过期'].map((name, status) => ({
        name,
        async ask(page) {
          const reply = await get(scoreApi.log, { page, status })
          return asRows(reply, row => ({
            name: unlessMissing`${row.score}${words.points}`,
            timeText: '发放时间',
            time: row.created_at,
            status: name,
            state: status === PointsStatus.given ? undefined : 'ended',
            faded: status === PointsStatus.expired,
            lines: [],
          }))
        },
      })),
    }
  },
}

const { received, spent } = MoneyDirection

/** Income from group buys that the mall fills by itself ("AI智能拼团"). */
export const aiGroupIncome: Programme = {
  load: async () => {
    const earned = await unlessRefused(post(incomeApi.info))
    const { ai_frozen_income = 0, ai_payment_income_sum = 0 } = earned?.ai_group_buy ?? {}
    return {
      figures: earned && [
        { name: '待结算收益(元)', value: `¥${ai_frozen_income}` },
        { name: '已结算收益(元)', value: `¥${ai_payment_income_sum}` },
      ],
      tabs: [
        {
          name: '收益明细',
          async ask(page) {
            const reply = await get(aiGroupBuyApi.incomeLog, { page, limit: 10 })
            return asRows(reply, row => ({
              lines: [
                [
                  '金额',
                  unlessMissing`${{ [received]: '+', [spent]: '-' }[row.changes_dir]}${row.money}`,
                  row.changes_dir === spent ? 'sum loss' : 'sum gain',
                ],
                ['状态', row.is_settle ? '已结算' : '未结算'],
                ['类型', row.changes_type === AI_COMMISSION ? '拼团佣金' : '转收益'],
                ['时间', dateFormat(row.created_at, 'yyyy-MM-dd hh:mm:ss')],
                ['说明', row.changes_desc],
              ] as const,
            }))
          },
        },
      ],
    }
  },
}
