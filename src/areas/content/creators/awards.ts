import type { Programme, ProgrammeRecord, ProgrammeTab } from '@/families/ProgrammePage.vue'
import { type AwardRow, shortVideoApi, ViewAwardType } from '@/server/short-video'
import { askMall } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { cents } from '@/shared/texts/money'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'

const memberOf = ({ nickname, avatar_url, user_id, created_at }: AwardRow) => ({
  name: nickname,
  picture: avatar_url,
  id: user_id,
  time: dateFormat(created_at),
})

const saleRecord = (row: AwardRow): ProgrammeRecord => ({
  ...memberOf(row),
  status: row.is_settlement === 1 ? '已结算' : '未结算',
  statusLook: row.is_settlement === 1 ? 'done' : 'waiting',
  lines: [
    ['商品名称', row.goods_name || row.name],
    ['订单编号', row.order_no],
    ['订单金额', row.total_price && `${row.total_price}元`],
    ['带货奖励', row.money === undefined ? undefined : `${row.money}元`, 'large'],
  ],
})

const watchingRecord =
  (name: string, unit: string) =>
  (row: AwardRow): ProgrammeRecord => ({
    ...memberOf(row),
    timeText: '观看时间',
    lines: [[name, cents(row.money) ? `${row.money}${unit}` : `${row.integral || 0}分`, 'large']],
  })

const sales: ProgrammeTab = {
  name: '带货奖励',
  ask: async page => asRows(await askMall(shortVideoApi.salesAwards, { page, limit: 20 }), saleRecord),
}
/** Without `look_type`: all of them, as the dividends page shows them, without a unit. */
const rewards = (name: string, look_type?: ViewAwardType): ProgrammeTab => ({
  name,
  ask: async page =>
    asRows(
      await askMall(shortVideoApi.watchingAwards, { page, limit: 20, look_type }),
      look_type ? watchingRecord('', '元') : watchingRecord(name, ''),
    ),
})
const watching = rewards('观看奖励', ViewAwardType.watching)

/** The dividends page labels each row's time as the time of the reward. */
const rewardedAt = (tab: ProgrammeTab): ProgrammeTab => ({
  ...tab,
  ask: async (page, kind) => asRows(await tab.ask(page, kind), row => ({ ...row, timeText: '奖励时间' })),
})

/** The member's income from short videos, with its totals. */
export const dividends: Programme = {
  async load() {
    const { nickname, avatar_url, user_id, unsettled, settled, sum_award, yt_award } = await askMall(
      shortVideoApi.awards,
    )
    // `sum_award` is today's income, `yt_award` the total.
    const sums = { 未结算: unsettled, 已结算: settled, 今日收益: sum_award, 总收益: yt_award }
    return {
      person: { name: nickname, picture: avatar_url, facts: [unlessMissing`ID:${user_id}`] },
      figures: Object.entries(sums).map(([name, sum]) => ({ name, value: `${sum || 0}元` })),
      tabs: [sales, rewards('观看奖励')].map(rewardedAt),
    }
  },
}

/** The single rewards, without the totals. */
const details = (tabs: ProgrammeTab[]): Programme => ({
  empty: '暂无记录',
  async load() {
    // If the mall refuses the totals, its message is shown instead of the tabs.
    await askMall(shortVideoApi.awards)
    return { tabs }
  },
})
export const income = details([sales, watching])
export const incomeWithLevelRewards = details([
  sales,
  watching,
  rewards('一级奖励', ViewAwardType.firstLevel),
  rewards('二级奖励', ViewAwardType.secondLevel),
])
