import { protectedBalanceApi } from '@/server/protected-balance'
import { ShopCashType, voucherApi } from '@/server/voucher'
import type { Payout } from '@/server/wallet'
import { askMall } from '@/session/request'
import { readTerms, type WithdrawalTerms } from '@/shared/payment/withdrawal'
import { must } from '@/shared/requests/use-action'
import type { Proof, Settle } from '@/shared/requests/use-deal'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'
import { toast } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import { type AccountOwner, member, shop } from './ledgers'

/** Withdraws vouchers as money, from a member's account or from a shop's turnover or earnings. */
const withdrawalOf = (owner: AccountOwner, home: PagePath) => ({
  async terms({ merchant_cash_type }: Query): Promise<WithdrawalTerms> {
    const reply = await askMall(voucherApi.withdrawalSettings, { ...owner, merchant_cash_type })
    const terms = readTerms(reply, {
      addCard: { bank: 'plugins2/bankCard/addCard', joinpay: 'pages/bankCard/add_card/add_card' },
      // The mall divides a member's rate by 100 before it multiplies: some fees differ by a cent.
      dividesRateFirst: !owner.account_type,
    })
    const { income = 0, out_money } = reply.user_info
    return {
      ...terms,
      received: unlessMissing`+${out_money}`,
      figures: [{ name: owner.account_type ? '可提现额度' : '可提现金额', value: `${income}元` }],
    }
  },
  async send(settle: Settle, payout: Payout, { from, merchant_cash_type }: Query) {
    // After a withdrawal with a password, the form stays open for the next one.
    const staysOpen = Boolean(payout.transaction_password)
    const withdrawal = { ...payout, from, merchant_cash_type, ...owner }
    await settle(voucherApi.withdraw, withdrawal, { showsMessage: staysOpen })
    return staysOpen ? undefined : ({ page: home, replacesPage: true } as const)
  },
  proof: ({ merchant_cash_type }: Query): Proof => ({
    name: Number(merchant_cash_type) === ShopCashType.turnover ? '可提现营业额' : '账户明细',
    page: home,
  }),
})

export const memberWithdrawal = withdrawalOf(member, 'protect/consumer/index')
export const shopWithdrawal = withdrawalOf(shop, 'protect/merchant_consumer/index')

const TOO_MUCH = '您的金额不足以转出'

/** The terms of moving protected balance into the balance. Unlike a withdrawal, this needs no way to be paid out. */
export async function toBalanceTerms(): Promise<Pick<WithdrawalTerms, 'available' | 'tooMuch' | 'password'>> {
  const { setting, user_info } = await askMall(protectedBalanceApi.withdrawalSettings)
  must(user_info, '暂时不能转出')
  return {
    available: String(user_info.money ?? 0),
    tooMuch: TOO_MUCH,
    password: {
      status: setting?.pay_password_status,
      isSet: user_info.is_transaction_password,
      passwordPageClosesWhenSet: true,
    },
  }
}

/** Withdraws protected balance. */
export const protectedWithdrawal = {
  async terms(): Promise<WithdrawalTerms> {
    const { setting, user_info, arrival_instructions } = await askMall(protectedBalanceApi.withdrawalSettings)
    // Left out, since the mall means it for vouchers only: the smallest amount, a fee for each way, the ways "score"
    // and "balance_protect", and `need_real_auth`.
    const terms = readTerms(
      {
        setting: {
          ...setting,
          min_money: 0,
          cash_type_name: setting?.cash_type_name
            ?.filter(({ type }) => type !== 'score' && type !== 'balance_protect')
            .map(way => ({ ...way, case_service_fee: undefined })),
          withdrawal_rule: '折扣率',
          arrival_instructions: arrival_instructions?.content,
        },
        user_info: user_info && { ...user_info, income: user_info.money, need_real_auth: 0 },
      },
      {
        addCard: { bank: 'plugins2/bankCard/addCard', joinpay: 'plugins2/bankCard/addCard' },
        costTitle: '折扣说明',
        dividesRateFirst: true,
      },
    )
    return { ...terms, figures: [], tooMuch: TOO_MUCH }
  },
  async send(settle: Settle, payout: Payout) {
    const showsMessage = Boolean(payout.transaction_password)
    await settle(protectedBalanceApi.withdraw, { ...payout, from: '' }, { showsMessage })
    if (!showsMessage) toast('转出成功')
  },
  proof: { name: '账户明细', page: 'protect/balance_royal/index' },
} as const
