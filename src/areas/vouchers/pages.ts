import { protectedBalanceApi } from '@/server/protected-balance'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { memberAccount, protectedBalance, shopAccount } from './account/accounts'
import { allowance, livingVouchers, member, orderPayouts, promotion, shop, transferLog } from './account/ledgers'
import { memberWithdrawal, shopWithdrawal } from './account/withdrawals'
import { byCode, fromBalance, transferIn } from './cashier/payments'
import { friendChat, friendTransfer, voucherChat, voucherTransfer } from './friends/transfers'

const account = () => import('./account/AccountPage.vue')
const ledger = () => import('@/families/Ledger.vue')
const gifts = () => import('./account/GiftVouchersPage.vue')
const orders = () => import('./account/VoucherOrdersPage.vue')
const withdrawal = () => import('@/families/WithdrawalForm.vue')
const amountCashier = () => import('./cashier/AmountCashier.vue')
const friends = () => import('./friends/FriendsPage.vue')
const chat = () => import('./friends/TransferChat.vue')
const transfer = () => import('./friends/TransferForm.vue')

export default {
  'protect/consumer/index': page({ branded: true, backFallback: 'pages/user/index' }, account, memberAccount),
  'protect/merchant_consumer/index': page({ branded: true, backFallback: 'pages/user/index' }, account, shopAccount),
  'protect/balance_royal/index': page({ branded: true, backFallback: 'pages/user/index' }, account, protectedBalance),
  'protect/balance_royal/capital_safety': page(
    { title: '资金有保障', branded: true },
    () => import('@/families/TextPage.vue'),
    {
      load: async () => [{ html: (await askMall(protectedBalanceApi.info)).info.trade_content }],
    },
  ),
  'protect/consumer/capital/capital_veriation_list': page({ title: '变动金额明细' }, ledger, orderPayouts(member)),
  'protect/merchant_consumer/capital/capital_veriation_list': page(
    { title: '变动金额明细' },
    ledger,
    orderPayouts(shop),
  ),
  'protect/consumer/capital/rest_beenout': page({ title: '其他资金' }, ledger, allowance(member)),
  'protect/merchant_consumer/capital/rest_beenout': page({ title: '可用提现额度明细' }, ledger, allowance(shop)),
  'protect/consumer/dialogue/comsumer_transfer_list': page({ title: '转账明细' }, ledger, transferLog),
  'protect/consumer/earnings_salary/earnings_day_basic': page({ title: '生活赠券明细' }, ledger, livingVouchers),
  'protect/consumer/earnings_salary/team_preformance': page(
    { title: '推广业绩' },
    () => import('@/families/ProgrammePage.vue'),
    promotion,
  ),
  'protect/consumer/apply_consumer': page({}, () => import('./account/VoucherApplicationPage.vue')),
  'protect/consumer/recharge_consumer': page(
    { login: 'replacesPage' },
    () => import('./account/VoucherRechargePage.vue'),
  ),
  'protect/consumer/recharge_detail': page(
    { title: '订单明细', clientTexts: ['title'], login: 'replacesPage' },
    () => import('./account/RechargeLogPage.vue'),
  ),
  'protect/consumer/capital/capital_beenout': page({ title: '已赠送消费券' }, gifts, { owner: member }),
  'protect/merchant_consumer/capital/capital_beenout': page({ title: '已赠送消费券' }, gifts, { owner: shop }),
  'protect/consumer/capital/earnings_beenout': page({ title: '更多' }, orders, {
    owner: member,
    payouts: 'protect/consumer/capital/capital_veriation_list',
  }),
  'protect/merchant_consumer/capital/earnings_beenout': page({ title: '更多' }, orders, {
    owner: shop,
    payouts: 'protect/merchant_consumer/capital/capital_veriation_list',
  }),
  'protect/consumer/consumer_withdraw': page({ title: '提现' }, withdrawal, memberWithdrawal),
  'protect/merchant_consumer/consumer_withdraw': page({ title: '提现' }, withdrawal, shopWithdrawal),
  'protect/balance_royal/rollout': page(
    { title: '转出', branded: true, backFallback: 'protect/balance_royal/index' },
    () => import('./account/ProtectedWithdrawalPage.vue'),
  ),
  'protect/cashier/payment': page({ title: '付款', branded: true }, amountCashier, byCode),
  'protect/friend/friendpayment': page({ title: '付款', branded: true }, amountCashier, fromBalance),
  'protect/balance_royal/shifttopay': page({ branded: true, clientTexts: ['title'] }, amountCashier, transferIn),
  'protect/cashier/add_card/add_card': page(
    { clientTexts: ['order', 'proof', 'buyType'], enoughToReload: 'order' },
    () => import('@/families/QuickPayPage.vue'),
    {
      cards: 'plugins2/bankCard/bankCardList',
      pageAfterUnsigning: ({ id }) => (id ? ['protect/cashier/payment', { id }] : ['plugins2/bankCard/bankCardList']),
      pageAfterPayment: ({ buyType }) => (buyType === 'recharge' ? 'pages/user/recharge/type' : undefined),
    },
  ),
  'protect/cashier/cashierqrcode': page(
    { title: '收款码', branded: true },
    () => import('./cashier/PayeeCodePage.vue'),
  ),
  'protect/cashier/proceeds_record': page(
    { title: '收款小账本', branded: true },
    () => import('./cashier/ProceedsPage.vue'),
  ),
  'protect/consumer/broadcast_switch': page(
    { title: '语音播报开关', clientTexts: ['switch'] },
    () => import('./cashier/AnnouncementsPage.vue'),
  ),
  'protect/friend/friend': page(
    { title: '通讯录', titleBar: 'own', branded: true, linkTexts: ['type'], clientTexts: ['title'] },
    friends,
  ),
  'protect/friend/addfriend': page({ title: '通讯录', titleBar: 'own', branded: true }, friends, { searches: true }),
  'protect/friend/dialogue': page({ branded: true, clientTexts: ['title'] }, chat, friendChat),
  'protect/friend/transfer': page({ title: '转账', branded: true, clientTexts: ['title'] }, transfer, friendTransfer),
  'protect/consumer/dialogue/consumer_dialogue': page({ branded: true, clientTexts: ['title'] }, chat, voucherChat),
  'protect/consumer/dialogue/consumer_transfer': page(
    { title: '转账', branded: true, clientTexts: ['title'] },
    transfer,
    voucherTransfer,
  ),
  'protect/consumer/dialogue/consumer_accounts': page({ title: '转账', branded: true }, transfer, {
    ...voucherTransfer,
    searches: true,
  }),
} satisfies PageTable
