import { balance_royal } from '@/server/balance-royal'
import { get } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { memberAccount, protectedBalance, shopAccount } from './account/accounts'
import { allowance, livingVouchers, orderChanges, promotion, transferLog } from './account/ledgers'

const account = () => import('./account/AccountPage.vue')
const ledger = () => import('@/families/Ledger.vue')
const shop = { account_type: 1 } as const

export default {
  'protect/consumer/index': page({ refresh: true }, account, memberAccount),
  'protect/merchant_consumer/index': page({ refresh: true }, account, shopAccount),
  'protect/balance_royal/index': page({ refresh: true }, account, protectedBalance),
  'protect/balance_royal/capital_safety': page({ title: '资金有保障' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: (await get(balance_royal.balance_royal_list)).info.trade_content }],
  }),
  'protect/consumer/capital/capital_veriation_list': page({ title: '变动金额明细' }, ledger, orderChanges({})),
  'protect/merchant_consumer/capital/capital_veriation_list': page(
    { title: '变动金额明细' },
    ledger,
    orderChanges(shop),
  ),
  'protect/consumer/capital/rest_beenout': page({ title: '其他资金' }, ledger, allowance({})),
  'protect/merchant_consumer/capital/rest_beenout': page({ title: '可用提现额度明细' }, ledger, allowance(shop)),
  'protect/consumer/dialogue/comsumer_transfer_list': page({ title: '转账明细' }, ledger, transferLog),
  'protect/consumer/earnings_salary/earnings_day_basic': page({ title: '生活赠券明细' }, ledger, livingVouchers),
  'protect/consumer/earnings_salary/team_preformance': page(
    { title: '推广业绩' },
    () => import('@/families/ProgrammePage.vue'),
    promotion,
  ),
} satisfies PageTable
