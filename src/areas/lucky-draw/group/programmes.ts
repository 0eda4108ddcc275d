import type { Programme } from '@/families/ProgrammePage.vue'
import { groupDrawApi, type QuotaEntry } from '@/server/group-draw'
import { askMall, showError } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { priceText } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'
import { drawWord } from './draw-words'

/** The customers that a member has referred, on two levels, with what they have paid in draws. */
export const promotion: Programme = {
  async load() {
    const levels = [
      { name: '一级客户', direct_type: 1 },
      { name: '二级客户', direct_type: 2 },
    ]
    const [{ user, level_name = '' } = {}, first, second] = await Promise.all([
      unlessRefused(askMall(groupDrawApi.member), showError),
      ...levels.map(({ direct_type }) =>
        askMall(groupDrawApi.customers, { page: 1, pagesize: 10, direct_type }).catch(() => undefined),
      ),
    ] as const)
    return {
      person: {
        name: user?.nickname ?? '',
        picture: user?.avatar_url,
        facts: [unlessMissing`ID：${user?.id}`, level_name],
      },
      figures: [
        { name: '推广人数', value: `${(first ?? second)?.pepole_sum ?? 0}` },
        ...[first, second].map((reply, index) => ({
          name: levels[index]!.name,
          value: reply ? `${reply.count ?? 0}人` : '--',
        })),
      ],
      tabs: levels.map(({ name, direct_type }) => ({
        name,
        ask: async page =>
          asRows(await askMall(groupDrawApi.customers, { page, pagesize: 10, direct_type }), customer => ({
            name: customer.nickname,
            picture: customer.avatar_url,
            id: customer.user_id,
            time: customer.created_at,
            timeText: '邀请时间',
            lines: [[drawWord('join_in_amount_text'), priceText(customer.pay_money || 0), 'large']],
          })),
      })),
    }
  },
}

const SECONDS_A_DAY = 24 * 60 * 60
const daysLeft = ({ surplus_time }: QuotaEntry) => Math.ceil(Number(surplus_time ?? 0) / SECONDS_A_DAY)

/** What the member can still earn by referrals in one activity, from which orders, and the rewards so far. */
export const rewardQuota: Programme = {
  load: async ({ activity_id }) => {
    const ask = { activity_id: Number(activity_id) || 0, page: 1, limit: 20 }
    /** The page shows the first rows only. */
    const page_count = 1
    return {
      tabs: [
        {
          name: '活动排序',
          async ask() {
            let number = 1
            const reply = await askMall(groupDrawApi.rewardQuotaOrders, ask)
            return asRows({ ...reply, page_count }, entry => ({
              name: `NO.${number++}`,
              time: entry.created_at,
              timeText: '拼中时间',
              status: entry.status_txt,
              lines: [
                ['活动额度', entry.money ?? 0],
                ['剩余额度', entry.surplus_amount ?? 0, 'large'],
                ['参团订单', entry.order_count ?? 0],
                ['剩余天数', daysLeft(entry)],
              ],
            }))
          },
        },
        {
          name: '我的收益',
          async ask() {
            let number = 1
            const reply = await askMall(groupDrawApi.rewardLog, ask)
            return asRows({ ...reply, page_count }, reward => ({
              name: reward.nickname,
              picture: reward.avatar_url,
              id: reward.child_id,
              lines: [
                ['活动序号', `NO.${number++}`],
                ['奖励额度', unlessMissing`¥${reward.money}`, 'large'],
                ['拼中时间', reward.created_at],
                ['推荐时间', reward.register_at],
              ],
            }))
          },
        },
      ],
    }
  },
}
