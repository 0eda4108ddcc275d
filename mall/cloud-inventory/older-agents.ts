import { stockAgentApi } from '../../src/server/stock.ts'
import { answer, pageOf } from '../answer.ts'
import { timeText } from '../clock.ts'
import { maskMobile } from '../members.ts'
import { agentOf, agentsBelow, earnedIncome, levels } from './agents.ts'

answer(stockAgentApi.team, ({ page, level }, { member }) =>
  pageOf(
    agentsBelow(member)
      .filter(agent => !Number(level) || agentOf(agent).level === Number(level))
      .map(agent => {
        const direct = agentsBelow(agent)
        const indirect = direct.flatMap(agentsBelow)
        return {
          nickname: agent.nickname,
          avatar_url: agent.avatar,
          user_id: agent.id,
          mobile: maskMobile(agent.mobile),
          created_at: timeText(agentOf(agent).since),
          team_count: direct.length + indirect.length,
          first_team_count: direct.length,
          other_team_count: indirect.length,
          total_price: earnedIncome(agent),
        }
      }),
    page,
  ),
)
answer(stockAgentApi.levels, () => ({
  list: levels
    .filter(({ is_use }) => is_use)
    .map(({ name, rate }) => ({ name, detail: `按零售价的 ${rate * 100}% 补货\n下级补货另得奖励` })),
}))
