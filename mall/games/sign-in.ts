import { signInApi } from '../../src/server/sign-in.ts'
import { answer, refuse } from '../answer.ts'
import { DAY, dayText, now } from '../clock.ts'
import { move, movements } from '../ledger.ts'
import type { Member } from '../members.ts'

const TITLE = '每日签到'
const POINTS = 5

/** The signed days, read from the member's points ledger. */
const daysOf = (member: Member) =>
  new Set(
    movements(member)
      .filter(({ title }) => title === TITLE)
      .map(({ at }) => dayText(at)),
  )

/** Consecutive days up to today, or up to yesterday while today isn't signed yet. */
function consecutiveDays(days: Set<string>) {
  const isSigned = (ago: number) => days.has(dayText(now() - ago * DAY))
  const last = isSigned(0) ? 0 : 1
  let first = last
  while (isSigned(first)) first++
  return first - last
}

answer(signInApi.month, ({ month }, { member }) => {
  const [, year, monthNumber] = /^(\d{4})-(\d{2})$/.exec(String(month)) ?? refuse('请选择月份')
  const days = daysOf(member)
  const count = new Date(Number(year), Number(monthNumber), 0).getDate()
  return {
    continue_day: consecutiveDays(days),
    sign_in_day: Array.from({ length: count }, (_, at) => {
      const date = `${month}-${String(at + 1).padStart(2, '0')}`
      return { date, day: at + 1, is_sign: Number(days.has(date)) }
    }),
    config: {
      rule: `<p>1. 每天可签到一次，每次得 ${POINTS} 积分。</p><p>2. 漏签不能补签，连续签到天数从头计算。</p>`,
    },
  }
})

answer(signInApi.signIn, (_, { member }) => {
  if (daysOf(member).has(dayText())) refuse('今天已经签到过了')
  move(member, 'score', POINTS, TITLE, 'reward')
  return null
})
