import type { Programme } from '@/families/ProgrammePage.vue'
import { stockAgentApi } from '@/server/stock'
import { askMall } from '@/session/request'
import { rightsOf } from '@/shared/programmes/rights'
import { defaultCaptions, teamStanding } from '@/shared/programmes/team'
import { unlessRefused } from '@/shared/requests/refusals'

/** The page of the member's referrer and the agents below the member. */
export const agents: Programme = {
  empty: '暂无客户',
  async load() {
    const info = await unlessRefused(askMall(stockAgentApi.info))
    return teamStanding({
      words: defaultCaptions,
      person: info && {
        // Without `is_parent`, the mall doesn't call the person in `parent_name` the referrer.
        name: info.is_parent ? `推荐人: ${info.parent_name}` : info.parent_name || '暂无推荐人',
        picture: info.parent_avatar_url,
        facts: info.parent_name ? [info.parent_level_name || '暂无', info.parent_mobile || '暂无'] : [],
      },
      heading: '代理会员',
      levels: info?.level_list,
      ask: (page, level) => askMall(stockAgentApi.team, { page, level }),
    })
  },
}

/** The page of the rights of each agent level. */
export const rights = rightsOf(
  () => askMall(stockAgentApi.info),
  async () => (await askMall(stockAgentApi.levels)).list,
)
