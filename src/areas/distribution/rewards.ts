import type { Programme } from '@/families/ProgrammePage.vue'
import {
  distributionApi,
  incomeApi,
  aiGroupBuyApi,
  type RewardRecord,
  pointsApi,
  AI_COMMISSION,
  PointsStatus,
} from '@/server/distribution'
import { otherWay } from '@/server/endpoint'
import { MoneyDirection } from '@/server/wallet'
import { words } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { rightsOf } from '@/shared/programmes/rights'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { must } from '@/shared/requests/use-action'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'

type Line = readonly [name: string, value: string | undefined]

/** The entry with the records of each kind of reward. */
const entries = {
  rebuy: distributionApi.rebuyRewards,
  subsidy: distributionApi.subsidies,
  team: distributionApi.teamRewards,
}

/** The page with the monthly rewards of one kind. */
const rewardPage = (kind: keyof typeof entries, linesOf: (row: RewardRecord) => Line[]): Programme => ({
  empty: '',
  async load() {
    const { info } = await askMall(otherWay(distributionApi.info))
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
            const reply = await askMall(entries[kind], { page })
            return asRows(reply, row => ({
              time: row.created_at,
              timeText: '',
              lines: [...linesOf(row), ['', unlessMissing`+${row.price}元`, 'large'] as const],
            }))
          },
        },
      ],
    }
  },
})

export const rebuy = rewardPage('rebuy', row => [
  ['结算月份', row.month],
  ['订单总金额', unlessMissing`${row.total_order_price}元`],
  ['商品总数量', `${row.total_order_goods_num || 0}件`],
])
export const subsidy = rewardPage('subsidy', row => [
  ['结算月份', row.month],
  ['新增团队人数', unlessMissing`${row.team_new_count}人`],
])
export const team = rewardPage('team', () => [])

/** The page with the benefits of each level. */
export const rights = rightsOf(
  async () => (await askMall(otherWay(distributionApi.info))).info,
  async () => (await askMall(distributionApi.levels)).list,
)

/** The page of the member's points: given, pending and expired. */
export const points: Programme = {
  title: () => `${words.points}宝`,
  empty: '暂无记录',
  async load() {
    const account = await unlessRefused(askMall(pointsApi.info))
    return {
      person: account && {
        name: account.nickname,
        picture: account.avatar_url,
        facts: [unlessMissing`账号ID: ${account.user_id}`],
      },
      figures: account && [
        { name: `累计${words.points}`, value: String(account.total_score ?? 0) },
        { name: `可用${words.points}`, value: String(account.score ?? 0) },
        { name: `已用${words.points}`, value: String(account.use_score ?? 0) },
      ],
      // In the order of `PointsStatus`.
      tabs: ['已发放', '待发放', '已过期'].map((name, status) => ({
        name,
        async ask(page) {
          const reply = await askMall(pointsApi.log, { page, status })
          return asRows(reply, row => ({
            // Without ¥: points aren't worth a yuan each.
            name: unlessMissing`${row.score}${words.points}`,
            timeText: '发放时间',
            time: row.created_at,
            status: name,
            statusLook: status === PointsStatus.given ? undefined : 'ended',
            faded: status === PointsStatus.expired,
            lines: [],
          }))
        },
      })),
    }
  },
}

const { received, spent } = MoneyDirection

/**
 * The page of income from group buys that the mall fills by itself ("AI智能拼团"). It asks the mall for its sums: in an
 * address, anybody could write others.
 */
export const aiGroupIncome: Programme = {
  load: async () => {
    const income = await unlessRefused(askMall(incomeApi.info))
    const { ai_frozen_income = 0, ai_payment_income_sum = 0 } = income?.ai_group_buy ?? {}
    return {
      figures: income && [
        { name: '待结算收益(元)', value: `¥${ai_frozen_income}` },
        { name: '已结算收益(元)', value: `¥${ai_payment_income_sum}` },
      ],
      tabs: [
        {
          name: '',
          async ask(page) {
            const reply = await askMall(aiGroupBuyApi.incomeLog, { page, limit: 10 })
            return asRows(reply, row => ({
              lines: [
                [
                  '金额',
                  // With any other direction no amount is shown.
                  unlessMissing`${{ [received]: '+', [spent]: '-' }[row.changes_dir]}${row.money}`,
                  row.changes_dir === spent ? 'large loss' : 'large gain',
                ],
                ['状态', row.is_settle ? '已结算' : '未结算'],
                ['类型', row.changes_type === AI_COMMISSION ? '拼团佣金' : '转收益'],
                ['', dateFormat(row.created_at, 'yyyy-MM-dd hh:mm:ss')],
                ['说明', row.changes_desc],
              ] as const,
            }))
          },
        },
      ],
    }
  },
}
