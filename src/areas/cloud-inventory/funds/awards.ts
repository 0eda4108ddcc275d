import type { LedgerPage } from '@/families/Ledger.vue'
import { cloudInventoryApi } from '@/server/cloud-inventory'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'

export async function loadAwards(page: number): Promise<LedgerPage> {
  const reply = await askMall(cloudInventoryApi.awards, { page })
  const lines = asLines(reply, row => {
    const isSettled = Boolean(row.is_settlement)
    return {
      id: row.id,
      title: unlessMissing`团队等级：LV${row.grant_level}`,
      notes: [
        unlessMissing`团队业绩：${row.achievement_sum}元`,
        unlessMissing`奖励比例：${row.award_proportion}%`,
        `奖励时间：${dateFormat(row.created_at, 'yyyy-MM-dd hh:mm:ss')}`,
      ],
      amount: unlessMissing`我的收益：${row.actual_money}元`,
      under: isSettled ? '已结算' : '待结算',
      state: isSettled ? 'done' : 'waiting',
    } as const
  })
  const { frozen_price, price } = reply?.statistics ?? {}
  return {
    ...lines,
    figures: [
      { name: '待结算 (元)', value: frozen_price },
      { name: '已结算 (元)', value: price },
    ],
  }
}

/** The page that an award opens: the agents whose restocks count for it. */
export const achievers = {
  empty: '暂无团队业绩奖励哦~',
  ask: async (page: number, { id = '' }: Query) =>
    asLines(await askMall(cloudInventoryApi.awards, { page, parent_team: id }), ({ id, user, ...row }) => ({
      id,
      title: user?.nickname ?? '',
      picture: user?.avatar_url,
      notes: [unlessMissing`ID：${user?.id}`, unlessMissing`手机号：${user?.mobile}`],
      amount: row.personal_achievement,
      under: '个人业绩 (元)',
    })),
}
