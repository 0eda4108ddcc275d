import { redPacketApi } from '@/server/red-packet'
import { userApi } from '@/server/user'
import { type CurrencyOption, ExchangeType, type WithPassword } from '@/server/wallet'
import { words } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { must } from '@/shared/requests/use-action'
import type { Proof, Settle } from '@/shared/requests/use-deal'

/** The page with the statement of each account. */
const statements = {
  balance: { page: 'pages/user/balance/list' },
  score: { page: 'pages/user/score/details' },
  red_packet: { page: 'mch/red_packet/totalPacket' },
} as const

interface Terms {
  title: string
  /** The label of the amount's field. */
  label: string
  /** The fee of a gift in percent. Undefined for conversions. */
  fee?: number | string
  /** For conversions: the unit of the result. */
  unit?: string
  /** For conversions: units of the result for one unit. NaN: unknown. */
  rate?: number
  /** For conversions: the message if `rate` is 0. */
  zeroRateMessage?: string
  /** `target`: the id of the receiver, or the code of the currency to buy. */
  send: (settle: Settle, amount: string, passwordField: WithPassword, target: string) => Promise<unknown>
}

/** A gift to another member, or a conversion. */
export interface Transfer extends Terms {
  /** The name of the account it is taken from. */
  name: string
  held: number | string
  /** The part of `held` that may be converted. Undefined: all of it. */
  available?: number | string
  /** The currencies to choose from, each with its own unit and rate. */
  currencies?: CurrencyOption[]
  needsPassword: boolean
  /** Where the member can check whether a transfer has gone through. */
  proof: Proof
}

/**
 * Loads the terms of a transfer and the available amount. `mode` is the page's `modal_type`: a key of `termsOfModes`.
 * `code` is the currency to give or convert. Red packets are a currency with an entry of their own.
 */
export async function readTransfer(mode: string, code = '', intoPoints = false): Promise<Transfer> {
  const kind = mode.startsWith('currency_') ? 'currency' : mode.startsWith('score') ? 'score' : 'balance'
  const [config, totals, offered] = await Promise.all([
    askMall(userApi.transferTerms),
    askMall(userApi.balanceTotals, kind === 'currency' ? { code: kind, currency_name: code } : { code: kind }),
    mode === 'currency' ? askMall(userApi.exchangeableCurrencies) : undefined,
  ])
  const { balance, points } = words
  const name = { balance, score: points, currency: totals.name ?? '' }[kind]
  const resultName = intoPoints ? points : balance
  const isPacket = code === 'red_packet'

  const termsOfModes: Record<string, Terms> = {
    get_user: {
      title: `${balance}转送`,
      label: '转送金额',
      fee: config.forwarding_charge || 0,
      send: (settle, amount, passwordField, user_id) =>
        settle(userApi.giveBalance, { user_id, balance: amount, ...passwordField }),
    },
    balance: {
      title: `${balance}转${points}`,
      label: `可转${balance}`,
      unit: points,
      rate: Number(config.balance_score_ratio),
      send: (settle, amount, passwordField) => settle(userApi.balanceToPoints, { balance: amount, ...passwordField }),
    },
    currency: {
      title: `${balance}转货币`,
      label: `可转${balance}`,
      zeroRateMessage: `当前${balance}转成货币后为0货币，转换失败`,
      send: (settle, amount, passwordField, bought) =>
        settle(userApi.exchangeCurrency, {
          balance: amount,
          code: bought,
          exchange_type: ExchangeType.balanceToCurrency,
          ...passwordField,
        }),
    },
    score: {
      title: `${points}赠送`,
      label: `转送${points}`,
      fee: config.transfer_poundage || 0,
      send: (settle, amount, passwordField, user_id) =>
        settle(userApi.givePoints, { user_id, score: amount, ...passwordField }),
    },
    score_balance: {
      title: `${points}转${balance}`,
      label: `可转${points}`,
      unit: balance,
      rate: Number(config.score_balance_ratio) && 1 / Number(config.score_balance_ratio),
      zeroRateMessage: `${points}转成${balance}后为0${balance}，转换失败`,
      send: (settle, amount, passwordField) => settle(userApi.pointsToBalance, { score: amount, ...passwordField }),
    },
    currency_user: {
      title: `${name}转送`,
      label: '转送货币',
      fee: totals.transfer_fee_rate || 0,
      send: (settle, amount, passwordField, to) =>
        isPacket
          ? settle(redPacketApi.move, {
              operate_type: 'transfer',
              money: amount,
              to_user_id: to,
              ...passwordField,
            })
          : settle(userApi.giveCurrency, { balance: amount, code, user_id: to, ...passwordField }),
    },
    currency_balance: {
      title: `${name}转${resultName}`,
      label: `可转${name}`,
      unit: resultName,
      rate: Number(totals.balance_rate),
      zeroRateMessage: `当前货币转成${balance}后为0${balance}，转换失败`,
      send: (settle, amount, passwordField) =>
        isPacket
          ? settle(redPacketApi.move, {
              operate_type: intoPoints ? 'to_score' : 'to_balance',
              money: amount,
              ...passwordField,
            })
          : settle(userApi.exchangeCurrency, {
              balance: amount,
              code,
              exchange_type: intoPoints ? ExchangeType.currencyToPoints : ExchangeType.currencyToBalance,
              ...passwordField,
            }),
    },
  }
  must(Object.hasOwn(termsOfModes, mode), '无法识别的转送方式')
  return {
    ...termsOfModes[mode]!,
    name,
    held: { balance: totals.now_balance, score: totals.score, currency: totals.currency_num }[kind] ?? 0,
    available: isPacket && mode === 'currency_balance' ? totals.can_trans_money : undefined,
    currencies:
      mode === 'currency' ? (offered ?? []).filter(({ enable_currency }) => enable_currency === 1) : undefined,
    needsPassword: config.pay_password_status === 1,
    proof: {
      name: `${name}明细`,
      ...(isPacket
        ? statements.red_packet
        : kind === 'currency'
          ? { page: 'pages/user/score/details', query: { home_type: 'currency', code } }
          : statements[kind]),
    },
  }
}
