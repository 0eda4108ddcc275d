import { protectedBalanceApi } from '@/server/protected-balance'
import { ShopCashType, voucherApi, type VoucherAccount, type VoucherEntry } from '@/server/voucher'
import { words } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { formatNumber, sumOrZero } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { PagePath } from '@/shell/page-path'
import type { Figure } from '../FigureGrid.vue'
import type { Account } from './AccountPage.vue'
import { type AccountOwner, member, reasonOf, shop, voucherLine } from './ledgers'

/** The mall wants this `from` in withdrawals of vouchers. */
const OF_VOUCHERS = 2

const orZero = (value: string | number | undefined) => value || 0
/** A row of the ledger on an account's home page: the time without seconds, the amount without a colour. */
const homeLine = (row: VoucherEntry, ...notes: string[]) => ({
  ...voucherLine({ ...row, created_at: row.created_at?.slice(0, 16) ?? '' }, ...notes),
  gain: undefined,
})

/** The home page of a voucher account, a member's or a shop's. */
const homeOf =
  (
    owner: AccountOwner,
    pages: { gifts: PagePath; orders: PagePath },
    /** What only this owner's page shows. */
    own: (account: VoucherAccount) => Pick<Account, 'actions'> & {
      figures?: readonly Figure[]
      groups?: Account['groups']
      lastGroups?: Account['groups']
    },
  ) =>
  async (): Promise<Account> => {
    const { info } = await askMall(voucherApi.info, owner)
    const { diy_name = '消费保', money, out_info, capital_info: beans, consumption_info: welfare } = info
    const { figures = [], groups = [], lastGroups = [], actions } = own({ ...info, diy_name })
    return {
      name: diy_name,
      caption: diy_name,
      money: Number(String(money).replaceAll(',', '')) || 0,
      groups: [
        {
          title: '消费券大发送',
          figures: [
            { name: '消费券订单', value: sumOrZero(out_info?.money) },
            { name: '可用赠券', value: sumOrZero(out_info?.out_money), to: pages.gifts },
            { name: '待赠送消费券', value: sumOrZero(out_info?.wait_money) },
            ...figures,
          ],
          more: { name: '查看更多收益资金', to: pages.orders },
        },
        ...groups,
        {
          title: '豆享',
          figures: beans && [
            { name: '昨日豆值', value: orZero(beans.yesterday_income) },
            { name: '累计豆值', value: orZero(beans.total_income) },
            { name: '豆值比例（%）', value: orZero(beans.scale) },
            { name: `昨日${words.points}奖励`, value: orZero(beans.yesterday_score_income) },
            { name: `累计${words.points}`, value: orZero(beans.total_score) },
            { name: `${words.points}收益比例（%）`, value: orZero(beans.score_scale) },
          ],
        },
        {
          title: '福利豆',
          figures: welfare && [
            { name: '获赠消费券/天', value: orZero(welfare.yesterday_income) },
            { name: '累计获得消费券', value: orZero(welfare.total_income) },
          ],
        },
        ...lastGroups,
      ],
      actions,
      kinds: [
        { value: '-1', label: '全部' },
        { value: '0', label: diy_name },
        { value: '1', label: '豆享' },
        { value: '2', label: '福利豆' },
      ],
    }
  }

const movementsOf = (owner: AccountOwner) => async (page: number, type: string) =>
  asLines(await askMall(voucherApi.log, { page, limit: 10, ...owner, type }), row =>
    homeLine({ ...row, money: formatNumber(row.money) }, reasonOf(row), unlessMissing`来源类型：${row.from_type_name}`),
  )

const memberPages = {
  gifts: 'protect/consumer/capital/capital_beenout',
  orders: 'protect/consumer/capital/earnings_beenout',
} as const
const shopPages = {
  gifts: 'protect/merchant_consumer/capital/capital_beenout',
  orders: 'protect/merchant_consumer/capital/earnings_beenout',
} as const

/** The member's voucher account. */
export const memberAccount = {
  load: homeOf(member, memberPages, ({ diy_name, basic_salary }) => ({
    groups: [
      {
        figures: [
          { name: '推广员生活赠券', value: sumOrZero(basic_salary?.basic_salary) },
          {
            name: '生活赠券总计',
            value: sumOrZero(basic_salary?.total_basic_salary),
            to: 'protect/consumer/earnings_salary/earnings_day_basic',
          },
          {
            name: '生活赠券考核',
            value: sumOrZero(basic_salary?.recommend),
            to: 'protect/consumer/earnings_salary/team_preformance',
          },
        ],
      },
    ],
    actions: [
      { name: `${diy_name}订单`, to: 'protect/consumer/recharge_consumer' },
      { name: '转消费券', to: 'protect/friend/friend', query: { title: diy_name, type: 'consumer' } },
      { name: '转出', to: 'protect/consumer/consumer_withdraw', query: { from: OF_VOUCHERS } },
    ],
  })),
  ask: movementsOf(member),
  withoutAccount: { text: '请申请', to: 'protect/consumer/apply_consumer' },
} as const

/** The voucher account of the member's shop. */
export const shopAccount = {
  load: homeOf(shop, shopPages, ({ out_info, merchant_info: turnover }) => ({
    figures: [
      {
        name: '可用提现额度',
        value: sumOrZero(out_info?.other_money),
        to: 'protect/merchant_consumer/capital/rest_beenout',
      },
    ],
    lastGroups: [
      {
        title: '营业额',
        figures: turnover && [
          { name: '总营业额', value: sumOrZero(turnover.total_turnover) },
          { name: '已使用营业额', value: sumOrZero(turnover.used_turnover) },
          { name: '待使用营业额', value: sumOrZero(turnover.wait_turnover) },
          { name: '可提现营业额', value: sumOrZero(turnover.can_cash_turnover) },
        ],
      },
    ],
    actions: [
      {
        name: '营业额转出',
        to: 'protect/merchant_consumer/consumer_withdraw',
        query: { from: OF_VOUCHERS, merchant_cash_type: ShopCashType.turnover },
      },
      {
        name: '收益转出',
        to: 'protect/merchant_consumer/consumer_withdraw',
        query: { from: OF_VOUCHERS, merchant_cash_type: ShopCashType.earnings },
      },
    ],
  })),
  ask: movementsOf(shop),
  withoutAccount: { text: '你不是商家', to: 'pages/user/index' },
} as const

/** The protected balance, which earns interest each day. */
export const protectedBalance = {
  async load(): Promise<Account> {
    const { info } = await askMall(protectedBalanceApi.info)
    return {
      name: info.diy_name,
      caption: `${words.points}受益`,
      money: info.money ?? '',
      groups: [
        {
          figures: [
            { name: '昨日受益', value: orZero(info.yesterday_income) },
            { name: '累计受益', value: orZero(info.income) },
            { name: '受益率（%）', value: orZero(info.balance_scale) },
            { name: `昨日${words.points}奖励`, value: orZero(info.yesterday_score_income) },
            { name: `累计${words.points}`, value: orZero(info.total_score) },
            { name: `${words.points}受益率`, value: orZero(info.balance_protect_score_scale) },
          ],
        },
      ],
      actions: [
        { name: '转入', to: 'protect/balance_royal/shifttopay', query: { title: info.diy_name } },
        { name: '转账', to: 'protect/friend/friend', query: { title: info.diy_name, type: 'balance_royal' } },
        { name: '转出', to: 'protect/balance_royal/rollout' },
      ],
    }
  },
  ask: async (page: number) =>
    asLines(await askMall(protectedBalanceApi.log, { page, limit: 10 }), row => homeLine(row, row.desc)),
}
