import type { Programme } from '@/families/ProgrammePage.vue'
import { Referral } from '@/server/customer'
import {
  agentApi,
  type AgentInfo,
  type AgentLog,
  AwardType,
  bonusAgentApi,
  courseAgentApi,
  type DealerEntries,
  teamAgentApi,
} from '@/server/programme'
import { askMall } from '@/session/request'
import { memberOf } from '@/shared/ledgers/member-of'
import { rightsOf } from '@/shared/programmes/rights'
import { teamStanding } from '@/shared/programmes/team'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { captionsOf } from '@/shared/texts/captions'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'
import type { PagePath } from '@/shell/page-path'
import { type Display, displayWith, plainDisplay } from './display'

/** A kind of reward: its default caption, the key of the mall's caption ('' if it has none), and an `AwardType`. */
type Award = readonly [name: string, key: string, type: number]

const TEAM: Award = ['团队奖', 'team_award', AwardType.team]
const PEER: Award = ['平级奖', 'peer_award', AwardType.peer]
const LEAP: Award = ['越级奖', 'leapfrog_award', AwardType.leapfrog]

/**
 * With this `type` in its address, the centre shows the school's programme, which has no team.
 * The team page only takes its title from such an address.
 */
const COURSES = '2'

interface DealerProgramme {
  title?: (query: Query) => string
  team: PagePath
  rights: PagePath
  awards: readonly Award[]
  display?: Display
}

/** The pages of a programme with rewards for a team's sales. */
function dealerPages(entries: DealerEntries, { title, team, rights, awards, display = plainDisplay }: DealerProgramme) {
  const { words, formatSum, isCompact, limit, empty } = display
  const { caption } = words
  const rowOf = (row: AgentLog) => ({
    ...memberOf(row),
    time: row.created_at,
    status: isCompact ? row.status : undefined,
    lines: [
      ['商品名称', row.course?.name ?? row.goods_name],
      ['商品金额', words.inUnit(row.course?.price ?? row.goods_price)],
      [caption('commission', '佣金'), words.inUnit(row.price), 'large'],
      ['订单编号', row.order_no],
    ] as const,
  })
  const centre: Programme = {
    title,
    empty,
    async load({ type }) {
      const isForCourses = type === COURSES
      const info: AgentInfo = isForCourses ? (await askMall(courseAgentApi.info)).info : await askMall(entries.info)
      const log = isForCourses ? courseAgentApi.log : entries.log
      const figure = (key: string, name: string, amount: number | string | undefined) => ({
        name: caption(key, name),
        value: `${formatSum(amount || 0)}${words.unit}`,
      })
      return {
        person: {
          name: info.nickname,
          picture: info.avatar_url,
          facts: isCompact
            ? [unlessMissing`账号ID: ${info.user_id}`, unlessMissing`等级:${info.level_name}`]
            : [unlessMissing`ID:${info.user_id}`, info.level_name ?? ''],
        },
        figures: [
          figure('waiting_settlement', '未结算', info.frozen_price),
          figure('settle_accounts', '已结算', info.is_price),
          figure('yesterday_earnings', '昨日收益', info.yesterday_price),
          figure('total_revenue', '总收益', info.total_price),
        ],
        // A link to a number opens the tab with this index.
        links: [
          ...(isForCourses ? [] : [{ name: caption('my_team', '我的团队'), icon: 'user', to: team } as const]),
          ...(isCompact
            ? ([
                { name: '我的收益', icon: 'wallet', to: 0 },
                { name: '收益明细', icon: 'order', to: 0 },
              ] as const)
            : []),
          { name: caption('commission_revenues', '权益中心'), icon: 'star', to: rights },
        ],
        tabs: awards.map(([name, key, awardType]) => ({
          name: caption(key, name),
          ask: async page => asRows(await askMall(log, { type: awardType, page, limit }), rowOf),
        })),
      }
    },
  }

  const agents: Programme = {
    title: ({ type, title: ownTitle }) => (type === COURSES && ownTitle) || caption('agent_name', '我的团队'),
    empty: '暂无客户',
    async load() {
      // If one request is refused, the page shows what the other one brings.
      const [info, members] = await Promise.all([
        unlessRefused(askMall(entries.info)),
        unlessRefused(askMall(entries.team, { page: 1, level: 0, flag: Referral.direct })),
      ])
      const referrer = info?.is_parent ? info.parent_agent : undefined
      const person = referrer ?? info
      const account = caption('my_team_account_number', '账号')
      return teamStanding({
        words,
        person: person && {
          name: referrer ? `${caption('my_team_recommender', '推荐人')}: ${person.nickname}` : person.nickname,
          picture: person.avatar_url,
          facts: [
            `${caption('my_team_level', '等级')}:${person.level_name ?? ''}`,
            unlessMissing`${account}${referrer ? ':' : 'ID:'}${person.user_id}`,
          ],
        },
        levels: members?.level_list?.map(({ total, ...level }) => ({ ...level, count: total })),
        kinds: [
          caption('my_team_direct_push_customer', '直推客户'),
          caption('my_team_interpulsion_customer', '间推客户'),
        ],
        ask: (page, level, kind) =>
          // Only the whole team (level 0) is split into direct and indirect customers.
          askMall(entries.team, { page, level, flag: level ? 0 : [Referral.direct, Referral.indirect][kind]! }),
      })
    },
  }

  return {
    centre,
    team: agents,
    rights: rightsOf(
      () => askMall(entries.info),
      async () => (await askMall(entries.levels)).list,
    ),
  }
}

const words = captionsOf('agent')

export const dealer = dealerPages(agentApi, {
  title: ({ type, title = '' }) => (type === COURSES ? title : words.caption('agent_name', '经销商中心')),
  team: 'plugins/extensions/dealer/agency',
  rights: 'plugins/extensions/dealer/interests/index',
  awards: [TEAM, PEER, LEAP, ['市场补贴', '', AwardType.marketSubsidy]],
  display: displayWith(words),
})

export const bonusDealer = dealerPages(bonusAgentApi, {
  title: ({ name }) => name || '招商中心',
  team: 'plugins2/merchants-bonus/dealer/agency',
  rights: 'plugins2/merchants-bonus/dealer/interests/index',
  awards: [TEAM, PEER, LEAP, ['招商分红', '', AwardType.merchantBonus]],
})

export const education = dealerPages(teamAgentApi, {
  team: 'plugins2/tovrel/education/agency',
  rights: 'plugins2/tovrel/education/interests/index',
  awards: [TEAM, PEER],
})
