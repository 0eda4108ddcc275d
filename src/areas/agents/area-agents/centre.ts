import type { Programme } from '@/families/ProgrammePage.vue'
import { AreaCommissionStatus } from '@/server/area-agent'
import { askMall, showError } from '@/session/request'
import { memberOf } from '@/shared/ledgers/member-of'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { captionsOf } from '@/shared/texts/captions'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'
import { type AreaProgramme, askAgent, levelName } from './area-programmes'

const words = captionsOf('area')
const STATES: Record<number, string> = {
  [AreaCommissionStatus.pending]: '未完成',
  [AreaCommissionStatus.settled]: '已完成',
  [AreaCommissionStatus.invalid]: '无效',
}

/** The page of an agent's commissions. */
export const centreOf = (programme: AreaProgramme): Programme => ({
  title: () => words.caption('area_name', '区域代理中心'),
  empty: '暂无记录',
  async load({ agent_id = '' }) {
    const { caption, inUnit, unit } = words
    const [info, levels] = await Promise.all([
      askAgent(programme, agent_id),
      unlessRefused(programme.levels(), showError),
    ])
    /** The names of the tabs, with the mall's `type`. */
    const tabs = [
      ['全部', 'all'],
      [caption('waiting_settlement', '待结算'), 'wait_settled'],
      [caption('settle_accounts', '已结算'), 'settled'],
      [caption('invalid', '已无效'), 'invalid'],
    ] as const
    return {
      person: {
        name: info.nickname ?? '',
        picture: info.avatar_url,
        facts: [
          `${caption('area', '区域')}: ${info.this_area || '暂无'}`,
          unlessMissing`${caption('my_agent', '代理身份')}: ${levelName(levels, info.level)}`,
        ],
      },
      figures: [
        { name: caption('waiting_settlement', '未结算'), value: `${info.frozen_price || 0}${unit}` },
        { name: caption('settle_accounts', '已结算'), value: `${info.is_price || 0}${unit}` },
        { name: caption('yesterday_earnings', '昨日收益'), value: `${info.yesterday_price || 0}${unit}` },
        { name: caption('total_revenue', '总收益'), value: `${info.total_price || 0}${unit}` },
      ],
      links: [
        { name: caption('my_area', '我的区域'), icon: 'order', to: programme.pages.ownApplications },
        { name: caption('regional_agent', '代理区域'), icon: 'place', to: programme.pages.regions },
        { name: caption('my_agent', '我的代理'), icon: 'user', to: programme.pages.agents },
      ],
      tabs: tabs.map(([name, type]) => ({
        name,
        async ask(page) {
          const reply = await askMall(programme.api.log, { page, limit: 10, type, agent_id: info.agent_id ?? '' })
          return asRows(reply, log => ({
            ...memberOf(log),
            time: dateFormat(log.created_at, 'yyyy年MM月dd日 hh:mm:ss'),
            status: STATES[log.status],
            lines: [
              ['商品名称', log.goods_name],
              ['订单编号', log.order_no],
              ['商品金额', inUnit(log.goods_price)],
              [reply.commission_type_name_list?.[log.price_type] ?? '未知', inUnit(log.price), 'large'],
            ] as const,
          }))
        },
      })),
    }
  },
})

/** The page of the agents below a member, by level. */
export const agentsOf = ({ api, levels }: AreaProgramme): Programme => ({
  load: async () => ({
    tabs: (await levels()).map(({ name, level }) => ({
      name,
      async ask(page) {
        const reply = await askMall(api.agentsBelow, { level, page, limit: 15 })
        return asRows(reply, agent => ({
          ...memberOf(agent),
          lines: [
            ['代理区域', agent.address],
            ['手机号', agent.mobile],
          ] as const,
        }))
      },
    })),
  }),
})
