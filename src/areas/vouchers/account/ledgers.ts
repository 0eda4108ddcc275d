import type { LedgerPage } from '@/families/Ledger.vue'
import type { Programme } from '@/families/ProgrammePage.vue'
import { voucherApi, type VoucherEntry } from '@/server/voucher'
import { MoneyDirection } from '@/server/wallet'
import { askMall } from '@/session/request'
import { asLines, type LedgerLine } from '@/shared/ledgers/ledger-lines'
import { asRows } from '@/shared/requests/as-rows'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'

/** 1 asks for the shop's account; without it the mall answers for the member's own. */
export interface AccountOwner {
  account_type?: 1
}
export const member: AccountOwner = {}
export const shop: AccountOwner = { account_type: 1 }

/** A line of a ledger. The notes are its source and reason. */
export function voucherLine({ created_at, type, money }: VoucherEntry, ...notes: string[]): LedgerLine {
  const gain = type === MoneyDirection.received
  return { title: created_at, notes, amount: unlessMissing`${gain ? '+' : '-'}${money}`, gain }
}
export const reasonOf = ({ desc }: VoucherEntry) => unlessMissing`说明：${desc}`
const lineWithReason = (row: VoucherEntry) => voucherLine(row, reasonOf(row))
export const lineWithSource = (row: VoucherEntry) =>
  voucherLine(row, unlessMissing`来源：${row.from_type_name}`, reasonOf(row))

/** How the amount that may still be withdrawn has changed. */
export const allowance = (owner: AccountOwner) => ({
  empty: owner.account_type ? '' : '暂未数据',
  ask: async (page: number) => asLines(await askMall(voucherApi.allowanceLog, { page, ...owner }), lineWithReason),
})

/** The payouts of one voucher order. */
export const orderPayouts = (owner: AccountOwner) => ({
  empty: '',
  ask: async (page: number, { id = '0' }: Query) =>
    asLines(await askMall(voucherApi.orderLog, { page, id, ...owner }), lineWithSource),
})

/** A choice of a month, at first the current one. */
const months = [{ key: 'created_at', initialMonth: 'current' }] as const

export const transferLog = {
  empty: '',
  choices: months,
  ask: async (page: number, { created_at = '' }: Query) =>
    asLines(await askMall(voucherApi.transferLog, { page, created_at }), lineWithReason),
}

/** Vouchers for living (生活赠券), which a promoter gets every month. */
export const livingVouchers = {
  empty: '',
  choices: months,
  async ask(page: number, { created_at = '' }: Query): Promise<LedgerPage> {
    const reply = await askMall(voucherApi.basicSalaries, { page, created_at })
    const figures = [{ name: '收入', value: `${reply?.total_money ?? 0}元` }]
    return {
      ...asLines(reply, row =>
        voucherLine({ ...row, type: MoneyDirection.received }, unlessMissing`来源：${row.desc}`),
      ),
      figures,
    }
  },
}

/** The people whom the member has referred, and their turnover. The mall sends them all at once. */
export const promotion: Programme = {
  empty: '',
  async load() {
    const reply = await askMall(voucherApi.recommended, { page: 1 })
    const people = asRows({ ...reply, page_count: 1 }, ({ nickname, avatar_url, user_id, created_at, desc }) => ({
      name: nickname,
      picture: avatar_url,
      id: user_id,
      idName: '用户ID',
      // The mall doesn't say what this date means, so it has no caption.
      time: created_at,
      timeText: '',
      lines: [['', desc]] as const,
    }))
    return {
      figures: [
        { name: '推广人数/人', value: String(reply.recommender_num || 0) },
        { name: '推广总业绩', value: String(reply.recommender_money || '0.00') },
      ],
      tabs: [{ name: '', ask: async () => people }],
    }
  },
}
