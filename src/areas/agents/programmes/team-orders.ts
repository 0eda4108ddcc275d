import type { Programme } from '@/families/ProgrammePage.vue'
import { Referral, teamCustomerApi } from '@/server/customer'
import { distributionApi } from '@/server/distribution'
import { teamAgentApi } from '@/server/programme'
import { askMall, Refused } from '@/session/request'
import { memberOf } from '@/shared/ledgers/member-of'
import { asRows } from '@/shared/requests/as-rows'
import { unlessMissing } from '@/shared/texts/unless-missing'

/** The page of the orders of a member's team. */
export const achievement: Programme = {
  empty: '暂无记录',
  async load() {
    const summary = await askMall(teamAgentApi.achievement, { page: 1 })
    return {
      // New members may have no record.
      person: summary && {
        name: summary.nickname,
        picture: summary.avatar_url,
        facts: [`手机号码: ${summary.mobile ?? ''}`, `等级:${summary.level_name ?? ''}`],
      },
      figures: [
        { name: '团队单量', value: `${summary?.team_price || 0}单` },
        { name: '小区单量', value: `${summary?.elite_price || 0}单` },
        { name: '当前单量比例', value: `${summary?.equal_condition || 0}%` },
      ],
      tabs: [
        {
          name: '',
          ask: async page =>
            asRows(await askMall(teamAgentApi.achievement, { page }), row => ({
              ...memberOf(row),
              time: row.created_at,
              status: row.status,
              lines: [
                ['商品名称', row.goods_name],
                ['订单编号', row.order_no],
                ['商品金额', unlessMissing`${row.goods_price}元`],
                ['单量', row.indicators_num],
              ] as const,
            })),
        },
      ],
    }
  },
}

/** The second row of tabs. */
const KINDS = [
  { name: '直推客户', referral: Referral.direct },
  { name: '间推客户', referral: Referral.indirect },
]

/** Shown for a member whose team has no levels yet. */
const LEVELS = ['省级代理', '市级代理', '县级代理', '门店代理'].map(name => ({ name, count: 0 }))

/** The page of a member's customers, with their own and their team's orders. */
export const customers: Programme = {
  empty: '暂无客户',
  async load() {
    const referrer = askMall(distributionApi.info)
      .then(({ info }) => ({
        name: `推荐人: ${info.parent_name ?? ''}`,
        picture: info.parent_avatar_url,
        facts: [info.parent_level_name, info.mobile].flatMap(fact => fact || []),
      }))
      .catch(() => undefined)
    const [team, person, ...firstPages] = await Promise.all([
      askMall(teamCustomerApi.info).catch(async (error: unknown) => {
        // The referrer is shown even if the team is refused.
        if (error instanceof Refused && (await referrer)) return error
        throw error
      }),
      referrer,
      // Asked only for the number of customers.
      ...KINDS.map(({ referral }) =>
        askMall(teamCustomerApi.list, { flag: referral, page: 1, limit: 1 }).catch(() => undefined),
      ),
    ])
    if (team instanceof Refused) return { person, tabs: [], empty: team.msg }
    // New members may have no record.
    const { team_level, team_commission } = team ?? {}
    const levels = team_level?.length ? team_level : LEVELS
    const kinds = KINDS.map(
      ({ name }, index) => name + unlessMissing`(${firstPages[index]?.pagination?.total_count}人)`,
    )
    return {
      person,
      heading: '团队会员',
      figures: levels.map(({ name, count }) => ({ name, value: `${count || 0}人` })),
      // The mall lists the same customers in each tab.
      tabs: (team_commission ? ['全部', '经销', '团队', '代理'] : []).map(name => ({
        name,
        kinds,
        ask: async (page, kind) =>
          asRows(
            await askMall(teamCustomerApi.list, { flag: KINDS[kind]!.referral, page, limit: 20 }),
            ({ children, ...row }) => ({
              name: children.nickname,
              picture: children.avatar_url,
              id: children.id,
              time: [children.mobile, row.created_at].filter(Boolean).join(' '),
              timeText: '',
              status: '详情',
              statusLook: 'ended',
              lines: [
                ['订单数量', `${row.order_count || 0}个`],
                ['团队人数', `${row.team_user_count || 0}个`],
                ['订单金额', unlessMissing`${row.total_price}元`],
                ['团队金额', unlessMissing`${row.team_total_price}元`],
              ] as const,
            }),
          ),
      })),
    }
  },
}
