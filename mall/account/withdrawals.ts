import { user } from '../../src/server/user.ts'
import type { Withdrawal } from '../../src/server/wallet.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { movements } from '../ledger.ts'

interface KeptWithdrawal extends Withdrawal {
  id: number
  /** Unix time in seconds. */
  at: number
  reject_content: string
}

/** The newest first. Each has left the balance; the oldest has arrived, the others wait for their review. */
export const withdrawals = perMember<KeptWithdrawal[]>(member =>
  movements(member)
    .filter(({ kind }) => kind === 'withdraw')
    .map(({ amount, at }, place, { length }) => ({
      id: length - place,
      at,
      price: (-amount).toFixed(2),
      status: place === length - 1 ? 2 : 0,
      type: place === length - 1 ? 'bank' : 'wechat',
      extra: JSON.stringify({ name: member.nickname }),
      username: member.nickname,
      reject_content: '',
    })),
)

export const methodNames: Record<string, string> = {
  auto: '自动打款',
  wechat: '微信',
  alipay: '支付宝',
  bank: '银行卡',
  balance: '余额',
}

answer(user.cash_log_info, ({ cash_id }, { member }) => {
  const info = withdrawals(member).find(({ id }) => id === Number(cash_id)) ?? refuse('提现记录不存在')
  return { info }
})
