import { type Friend, friendApi } from '../../src/server/friend.ts'
import { TransferAccount, TransferDirection, type TransferRecord, voucherApi } from '../../src/server/voucher.ts'
import { amountOf } from '../account/recharge.ts'
import { answer, perMember, refuse, sharedList, pageWithoutCount } from '../answer.ts'
import { DAY, now, openedAt } from '../clock.ts'
import {
  type Account,
  checkPaymentPassword,
  transferAmount,
  holding,
  addPastMovements,
  move,
  type Past,
} from '../ledger.ts'
import { maskMobile, type Member, memberById, members, initialMembers } from '../members.ts'
import { cents, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { checkAccount, hasVouchers } from './accounts.ts'

const friends = perMember((member): Member[] => {
  if (!initialMembers.includes(member)) return []
  return initialMembers.filter(({ id }) => id !== member.id && (member.id === 1 ? id < 6 : id === 1))
})

const friendOf = ({ id, nickname, avatar, mobile }: Member): Friend => ({
  id,
  nickname,
  avatar_url: avatar,
  mobile: maskMobile(mobile),
})

answer(friendApi.list, ({ page }, { member }) => pageWithoutCount(friends(member).map(friendOf), page))

answer(friendApi.search, ({ keyword, page }, { member }) => {
  const word = String(keyword).trim()
  const matches = members.filter(
    other => other !== member && (String(other.id) === word || other.mobile === word || other.nickname.includes(word)),
  )
  return pageWithoutCount(matches.map(friendOf), page)
})

answer(friendApi.add, ({ user_id }, { member }) => {
  const other = memberById(user_id)
  if (other === member) refuse('不能添加自己')
  if (friends(member).includes(other)) refuse('你们已经是好友')
  friends(member).unshift(other)
  return null
})

interface Transfer {
  id: number
  from: number
  to: number
  account: Account
  /** The account in which it arrives. */
  into: Account
  price: number
  /** Unix time in seconds. */
  at: number
}

const BEFORE: [daysAgo: number, from: number, to: number, account: Account, price: number][] = [
  [1, 1, 2, 'voucher', 20],
  [3, 2, 1, 'voucher', 12],
  [6, 1, 2, 'balance_protect', 30],
  [8, 2, 1, 'score', 15],
  [34, 1, 3, 'voucher', 25],
  [37, 3, 1, 'balance_protect', 18],
]

const transfers = sharedList(() =>
  BEFORE.map(([daysAgo, from, to, account, price], at): Transfer => ({
    id: BEFORE.length - at,
    from,
    to,
    account,
    into: account,
    price,
    at: openedAt - daysAgo * DAY,
  })),
)

const BEANS = '豆享'
const given = ({ nickname }: Member, what = '') => `转给${nickname}${what}`
const taken = ({ nickname }: Member, what = '') => `${nickname}转来${what}`

addPastMovements(({ id }) =>
  BEFORE.flatMap(([daysAgo, from, to, account, price]): Past[] => {
    const [giver, taker] = [memberById(from), memberById(to)]
    if (id === from) return [[daysAgo, account, -price, given(taker), 'transfer', taker.nickname]]
    return id === to ? [[daysAgo, account, price, taken(giver), 'transfer', giver.nickname]] : []
  }),
)

/** Transfers an amount to another member. Both see the same record. */
function transfer(member: Member, to: number, account: Account, price: number, fee = 0, into = account) {
  const taker = memberById(to)
  if (taker === member) refuse('不能转给自己')
  if (holding(member, account) < price) refuse('可用数量不足')
  const what = into === 'bean' ? BEANS : ''
  transferAmount(account, price - fee, [member, given(taker, what)], [taker, taken(member, what)], 'transfer', '', into)
  if (fee) move(member, account, -fee, '转账手续费', 'fee')
  const at = now()
  const record = { from: member.id, to: taker.id, account, into, price: cents(price - fee) / 100, at }
  transfers().unshift({ id: transfers().length + 1, ...record })
}

/** The transfers between two members from some accounts. */
function transfersBetween(member: Member, user_id: string, page: number, accounts: Account[]) {
  const other = memberById(user_id)
  const between = transfers().filter(
    ({ from, to, account }) =>
      accounts.includes(account) &&
      ((from === member.id && to === other.id) || (from === other.id && to === member.id)),
  )
  const rows = between.map(({ from, account, into, price, at }): TransferRecord => {
    const name = into === 'bean' ? BEANS : '消费券'
    return {
      order_type: from === member.id ? TransferDirection.sent : TransferDirection.received,
      created_at: at,
      toUser: { avatar_url: memberById(from).avatar },
      price: yuan(price),
      title: from === member.id ? `转出${name}` : `收到${name}`,
      type_text: `${name}转账`,
      type: account === 'score' ? TransferAccount.points : TransferAccount.protectedBalance,
    }
  })
  return pageWithoutCount(rows, page)
}

answer(voucherApi.transferRecords, ({ page, user_id }, { member }) =>
  transfersBetween(member, user_id, page, ['voucher']),
)
answer(friendApi.transferRecords, ({ page, user_id }, { member }) =>
  transfersBetween(member, user_id, page, ['score', 'balance_protect']),
)

/** Vouchers arrive as vouchers or as beans, each with its own fee. */
const WAYS = [
  { pay_type: 3, name: '消费券', icon: picture('consumption_protect.webp'), server_ratio: 0, into: 'voucher' },
  { pay_type: 1, name: BEANS, icon: picture('balance_protect.webp'), server_ratio: 2, into: 'bean' },
]

answer(voucherApi.transferSettings, (_, { member }) => ({
  pay_info: WAYS.map(({ pay_type, name, icon, server_ratio }) => ({ pay_type, name, icon, server_ratio })),
  money: yuan(holding(member, 'voucher')),
  config: { is_transaction_password: member.paymentPassword ? 1 : 0, pay_password_status: 1 },
}))

answer(voucherApi.transfer, ({ user_id, price, type, transaction_password }, { member }) => {
  checkAccount(member, {})
  const way = WAYS.find(({ pay_type }) => pay_type === Number(type)) ?? refuse('请选择支付方式')
  const amount = amountOf(price)
  if (!hasVouchers(memberById(user_id))) refuse('对方还没有开通消费保')
  checkPaymentPassword(member, transaction_password)
  transfer(member, user_id, 'voucher', amount, Math.round(amount * way.server_ratio) / 100, way.into)
  return null
})

answer(friendApi.transfer, ({ user_id, price, type }, { member }) => {
  transfer(member, user_id, Number(type) === TransferAccount.points ? 'score' : 'balance_protect', amountOf(price))
  return null
})
