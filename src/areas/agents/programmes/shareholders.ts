import type { Programme } from '@/families/ProgrammePage.vue'
import {
  type AgentLog,
  storeShareholderApi,
  DividendPeriod,
  DividendType,
  shareholderApi,
  type ShareholderEntries,
  type ShareholderInfo,
} from '@/server/programme'
import { askMall } from '@/session/request'
import { memberOf } from '@/shared/ledgers/member-of'
import { rightsOf } from '@/shared/programmes/rights'
import { teamStanding } from '@/shared/programmes/team'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { must } from '@/shared/requests/use-action'
import { captionsOf } from '@/shared/texts/captions'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { PagePath } from '@/shell/page-path'
import { type Display, displayWith, plainDisplay } from './display'

interface ShareholderProgramme {
  team: PagePath
  rights: PagePath
  display?: Display
}

const PERIODS: Record<number, string> = { [DividendPeriod.daily]: '昨日', [DividendPeriod.weekly]: '上周' }

/** The pages of a programme that shares out a pool every day, week or month. */
function shareholderPages(
  entries: ShareholderEntries,
  { team, rights, display: { words, formatSum, isCompact, limit, empty } = plainDisplay }: ShareholderProgramme,
) {
  const { caption } = words
  const askInfo = async () => (await askMall(entries.info)).info

  const dividendOf = (row: AgentLog) => ({
    ...memberOf(row),
    idName: caption('id_name', 'ID'),
    time: row.created_at,
    timeText: '提成时间',
    lines: [
      ['商品名称', row.goods_name],
      ['商品金额', words.inUnit(row.goods_price)],
      // A dividend's `price` is a percentage.
      [caption('dividend_proportion_shareholders', '股东分红比例'), unlessMissing`${row.price}%`, 'large'],
      ['订单编号', row.order_no],
    ] as const,
  })
  const dividendTab = (name: string, type: number) => ({
    name,
    ask: async (page: number) => asRows(await askMall(entries.log, { type, page, limit }), dividendOf),
  })

  const centre: Programme = {
    title: () => caption('boss_name', '股东分红'),
    empty,
    closesOnRefusal: true,
    async load() {
      const info = await askInfo()
      must(info.is_boss !== 0, '你不是股东')
      const period = PERIODS[Number(info.period)] ?? '上个月'
      return {
        person: {
          name: info.nickname,
          picture: info.avatar_url,
          facts: [
            unlessMissing`${caption('id_name', isCompact ? '账号ID' : 'ID')}: ${info.user_id}`,
            isCompact ? unlessMissing`股东等级: ${info.level_name}` : '',
          ],
        },
        figures: [
          {
            name: `${period}${caption('yesterday_dividend', '分红池')}`,
            value: `${formatSum(info.yesterday_total_price || 0)}${words.unit}`,
          },
          {
            name: caption('current_shareholders_income', '本期股东收益'),
            value: `${formatSum(info.yesterday_price || 0)}${words.unit}`,
          },
          { name: caption('income_proportion', '收益比例'), value: `${info.income_rate || 0}%` },
        ],
        // A link to a number opens the tab with this index.
        links: [
          { name: caption('my_team', '我的团队'), icon: 'user', to: team },
          ...(isCompact
            ? ([
                { name: '我的收益', icon: 'wallet', to: 0 },
                { name: '收益明细', icon: 'order', to: 2 },
              ] as const)
            : []),
          { name: caption('commission_revenues', '权益中心'), icon: 'star', to: rights },
        ],
        tabs: [
          dividendTab(caption('dividend_income', '分红收益'), DividendType.share),
          dividendTab(caption('additional_income', '额外奖励'), DividendType.extra),
          {
            name: caption('settlement_record', '结算记录'),
            ask: async page =>
              asRows(await askMall(entries.payouts, { page, limit }), row => ({
                time: row.created_at,
                timeText: '结算时间',
                lines: [
                  ['开始日期', row.start_time],
                  ['结束日期', row.end_time],
                  ['分红类型', row.price_type],
                  ['到账金额', row.price, 'large'],
                ] as const,
              })),
          },
        ],
      }
    },
  }

  const agents: Programme = {
    title: () => caption('boss_name', '我的团队'),
    empty: '暂无客户',
    async load() {
      // The team is shown even if the mall refuses the member's own record.
      const info = (await unlessRefused(askMall(entries.info)))?.info
      return teamStanding({
        words,
        person: info && referrerOrSelf(info),
        heading: caption('my_team_acting_member', '代理会员'),
        levels: info?.level_list,
        ask: (page, level) => askMall(entries.team, { page, level }),
      })
    },
  }

  return { centre, team: agents, rights: rightsOf(askInfo, async () => (await askMall(entries.levels)).level_list) }
}

const referrerOrSelf = (info: ShareholderInfo) =>
  info.is_parent
    ? {
        name: info.parent_nickname ?? '',
        picture: info.parent_avatar,
        facts: [info.parent_level_name || '--', info.parent_mobile || '--'],
      }
    : { name: info.nickname, picture: info.avatar_url, facts: [info.level_name || '--', info.mobile || '--'] }

const words = captionsOf('boss')

export const shareholder = shareholderPages(shareholderApi, {
  team: 'plugins/extensions/partner/agency',
  rights: 'plugins/extensions/partner/interests',
  display: displayWith(words),
})

export const storeShareholder = shareholderPages(storeShareholderApi, {
  team: 'plugins2/merchants-bonus/partner/agency',
  rights: 'plugins2/merchants-bonus/partner/interests',
})
