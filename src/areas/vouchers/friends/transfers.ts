import { friendApi } from '@/server/friend'
import { voucherApi, TransferAccount, type TransferRecord } from '@/server/voucher'
import { words } from '@/session/mall-config'
import { askMall } from '@/session/request'
import type { Query } from '@/shell/address'
import type { Transfer } from './TransferForm.vue'

/** The `pay_type` of a transfer that arrives as vouchers. */
export const AS_VOUCHERS = '3'

/** Transfers vouchers to another member. */
export const voucherTransfer: Transfer = {
  async terms() {
    const { pay_info, money, config } = await askMall(voucherApi.transferSettings)
    const ways = (pay_info ?? []).map(({ pay_type, name, icon, server_ratio }) => ({
      type: String(pay_type),
      name,
      icon,
      feePercent: server_ratio,
    }))
    return {
      held: `当前余额：${money ?? 0}`,
      ways,
      preselected: ways.find(({ type }) => type === AS_VOUCHERS)?.type,
      password: { status: config?.pay_password_status, isSet: config?.is_transaction_password },
    }
  },
  send: (settle, ask) => settle(voucherApi.transfer, ask),
  proof: () => ({ name: '转账明细', page: 'protect/consumer/dialogue/comsumer_transfer_list' }),
}

const POINTS = String(TransferAccount.points)
const PROTECTED_BALANCE = String(TransferAccount.protectedBalance)

const protectedName = ({ title }: Query) => title || '储值宝'

/** Transfers points or protected balance to a friend. The mall asks for no password. */
export const friendTransfer: Transfer = {
  terms: async query => ({
    ways: [
      { type: POINTS, name: words.points },
      { type: PROTECTED_BALANCE, name: protectedName(query) },
    ],
    preselected: query.type === POINTS ? POINTS : PROTECTED_BALANCE,
  }),
  send: (settle, { user_id, price, type }) => settle(friendApi.transfer, { user_id, price, type }),
  proof: ({ user_id, title }) => ({ name: '转账记录', page: 'protect/friend/dialogue', query: { user_id, title } }),
  next: ({ title }) => ['protect/friend/friend', { type: 'balance_royal', title }],
  waysTitle: '选择方式',
}

/** The transfers of vouchers between the member and a friend, shown as a chat. */
export const voucherChat = {
  records: voucherApi.transferRecords,
  textsOf: ({ title, type_text }: TransferRecord) => [title, type_text] as const,
  to: 'protect/consumer/dialogue/consumer_transfer',
} as const

/** The transfers of points and protected balance between the member and a friend, shown as a chat. */
export const friendChat = {
  records: friendApi.transferRecords,
  textsOf: ({ type }: TransferRecord, query: Query) =>
    [`请收${words.points}`, `${type === TransferAccount.points ? words.points : protectedName(query)}通行`] as const,
  to: 'protect/friend/transfer',
} as const
