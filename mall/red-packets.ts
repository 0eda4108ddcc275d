import { red_packet } from '../src/server/red-packet.ts'
import { answer, refuse } from './answer.ts'
import { move, movements } from './ledger.ts'

const A_DAY = 3

/** What a member grabbed since midnight. */
export const grabsOfToday = (member: Parameters<typeof movements>[0]) => {
  const midnight = new Date().setHours(0, 0, 0, 0) / 1000
  return movements(member).filter(({ kind, at }) => kind === 'red_packet_grab' && at >= midnight)
}

answer(red_packet.postOperate, (_, { member }) => {
  if (grabsOfToday(member).length >= A_DAY) refuse('今日领取次数已用完，明天再来吧')
  const amount = Math.ceil(Math.random() * 880) / 100
  const grab = move(member, 'balance', amount, '抢红包', 'red_packet_grab')
  return { wallet_log_id: grab.id, granb_money: amount.toFixed(2) }
})
