import type { Programme } from '@/families/ProgrammePage.vue'
import type { Rights } from '@/families/RightsPage.vue'
import { achievementApi, type AchievementSummary, type SalesReward, type SettledRecord } from '@/server/achievement'
import { askMall } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { cents, formatNumber } from '@/shared/texts/money'
import { readJson } from '@/shared/texts/read-json'
import { dateFormat } from '@/shared/texts/time'

/** The page that shows what a reward is based on: the sales of the team, and the member's own orders. */
export const rewardBasis: Programme = {
  empty: '抱歉，暂时没有业绩哦~',
  async load({ item }) {
    const { grant_id = 0, team_achievement = 0, personal_achievement = 0 } = readJson<SalesReward>(item)
    const total = (cents(team_achievement) + cents(personal_achievement)) / 100
    return {
      figures: [
        { name: '总业绩(元)', value: formatNumber(total) },
        { name: '团队业绩(元)', value: formatNumber(team_achievement) },
        { name: '我的业绩(元)', value: formatNumber(personal_achievement) },
      ],
      tabs: [
        {
          name: '团队业绩',
          ask: async page => rowsOf(await askMall(achievementApi.teamSettlements, { page, grant_id }), teamLines),
        },
        {
          name: '个人业绩',
          ask: async page => rowsOf(await askMall(achievementApi.ownSettlements, { page, grant_id }), orderLines),
        },
      ],
    }
  },
}

type Lines = readonly (readonly [string, string | undefined, 'large'?])[]

const rowsOf = <Reply extends { list: SettledRecord[] }>(reply: Reply, linesOf: (row: SettledRecord) => Lines) =>
  asRows(reply, row => ({
    name: row.nickname,
    picture: row.avatar_url,
    id: row.user_id,
    lines: linesOf(row),
  }))
const teamLines = ({ mobile, personal_achievement = 0 }: SettledRecord): Lines => [
  ['手机号', mobile],
  ['团队业绩(元)', `${formatNumber(personal_achievement)}元`, 'large'],
]
const orderLines = ({ created_at, price = 0, name, order_no }: SettledRecord): Lines => [
  ['下单时间', dateFormat(created_at)],
  ['商品名称', name],
  ['订单编号', order_no],
  ['实付金额', `${formatNumber(price)}元`, 'large'],
]

/** The page of the conditions for a reward. Its address brings the member's data. */
export const conditions: Rights = {
  caption: '',
  async member({ userInfo }) {
    const { nickname = '', avatar_url, id } = readJson<AchievementSummary>(userInfo)
    return id ? { name: nickname, picture: avatar_url, facts: [`ID:${id}`] } : undefined
  },
  async levels() {
    const { enable_rules, rule_rights } = await askMall(achievementApi.settings)
    return [{ name: '奖励条件', detail: Number(enable_rules) ? rule_rights : '无需条件' }]
  },
}
