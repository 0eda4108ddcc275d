import { stockAgentApi } from '../../src/server/stock.ts'
import { answer, pageOf } from '../answer.ts'
import { maskMobile } from '../members.ts'
import { timeText } from '../clock.ts'
import { agentOf, agentsBelow, earned, levels } from './agents.ts'

answer(stockAgentApi.team, ({ page, level }, { member }) =>
  pageOf(
    agentsBelow(member)
      .filter(one => !Number(level) || agentOf(one).level === Number(level))
      .map(one => {
        const direct = agentsBelow(one)
        const others = direct.flatMap(agentsBelow)
        return {
          nickname: one.nickname,
          avatar_url: one.avatar,
          user_id: one.id,
          mobile: maskMobile(one.mobile),
          created_at: timeText(agentOf(one).since),
          team_count: direct.length + others.length,
          first_team_count: direct.length,
          other_team_count: others.length,
          total_price: earned(one),
        }
      }),
    page,
  ),
)
answer(stockAgentApi.levels, () => ({
  list: levels
    .filter(one => one.is_use)
    .map(({ name, rate }) => ({ name, detail: `按零售价的 ${rate * 100}% 补货\n下级补货另得奖励` })),
}))
