/*
 * Handles red packet operations: transfers and conversions go to the wallet functions, while a
 * grab pays a random amount into the balance, up to three times a day.
 */
import { red_packet } from '../src/server/red-packet.ts'
import { answer, refuse } from './answer.ts'
import { move, movements } from './ledger.ts'
import { convert, give } from './wallet.ts'

const A_DAY = 3

/** What a member grabbed since midnight. */
export const grabsOfToday = (member: Parameters<typeof movements>[0]) => {
  const midnight = new Date().setHours(0, 0, 0, 0) / 1000
  return movements(member).filter(({ kind, at }) => kind === 'red_packet_grab' && at >= midnight)
}

answer(red_packet.postOperate, (ask, visit) => {
  const { member } = visit
  if (ask.operate_type !== 'grab') {
    // The packets' own pages ask for no password.
    const guard = ask.transaction_password === undefined ? undefined : ask
    if (ask.operate_type === 'transfer') return give(visit, 'red_packet', ask.money, ask.to_user_id, 0, guard)
    return convert(visit, 'red_packet', ask.operate_type === 'to_balance' ? 'balance' : 'score', ask.money, 1, guard)
  }
  if (grabsOfToday(member).length >= A_DAY) refuse('今日领取次数已用完，明天再来吧')
  // Whole cents, at most 8.80: a random 0.5 gives 440 cents, so 4.40.
  const amount = Math.ceil(Math.random() * 880) / 100
  // The kind must match the one grabsOfToday filters by, or the daily limit stops counting.
  const grab = move(member, 'balance', amount, '抢红包', 'red_packet_grab')
  return { wallet_log_id: grab.id, granb_money: amount.toFixed(2) }
})
