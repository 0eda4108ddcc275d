import { type ScoreLevelInfo, scoreLevelApi } from '@/server/score-level'
import { askMall } from '@/session/request'
import { inMallsWords } from '@/shared/texts/in-malls-words'
import { formatNumber } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'

/** Members without score may have no record. */
export async function askProgramme() {
  const { info, setting } = (await askMall(scoreLevelApi.info)) ?? {}
  return { info: info || ({} as Partial<ScoreLevelInfo>), setting }
}
export const askInfo = async () => (await askProgramme()).info

export const personOf = ({ nickname, avatar_url, user_id, level }: Partial<ScoreLevelInfo>) => ({
  name: nickname || '点击头像去设置昵称',
  picture: avatar_url,
  badge: { text: `LV${level || 0}`, highlighted: Boolean(level) },
  facts: [unlessMissing`ID：${user_id}`],
  to: 'pages/user/info' as const,
})

export const yuan = (amount: number | string | undefined) => `¥${formatNumber(amount || 0)}`

/** The figures at the top of the pages, and their values. */
const figureValues = {
  我的分值: info => info.usable_score_val,
  推广人数: info => info.total_childs,
  我的收益: info => yuan(info.total_price),
  兑换次数: info => info.total_exchange,
  消费金额: info => yuan(info.total_consume),
  积分奖励: info => info.reward_score,
  佣金金额: info => yuan(info.total_price),
  '直推佣金 (元)': info => info.total_direct_price,
  '间推佣金 (元)': info => info.total_indirect_price,
  推广总人数: info => info.total_childs,
  直推会员: info => info.total_direct_childs,
  间推会员: info => info.total_indirect_childs,
} satisfies Record<string, (info: Partial<ScoreLevelInfo>) => number | string | undefined>
export type FigureName = keyof typeof figureValues

export const figuresOf = (info: Partial<ScoreLevelInfo>, names: readonly FigureName[]) =>
  names.map(name => ({ name: inMallsWords(name), value: String(figureValues[name](info) || 0) }))
