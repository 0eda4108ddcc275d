import {
  type ChainParticipation,
  type ChainRecord,
  chainApi,
  type ChainBlock,
  type ChainDelivery,
  ChainStatus,
  DeliveryType,
} from '../../src/server/chain.ts'
import { answer, pageOf, refuse, sharedList } from '../answer.ts'
import { agoText, HOUR, MINUTE, now, openedAt, timeOf, timeText } from '../clock.ts'
import { type Member, memberById, members } from '../members.ts'
import { isPaid } from '../order-book.ts'
import type { KeptOrder } from '../orders.ts'
import { type ChainGoods, goodsRecordOf } from './chain-goods.ts'
import { firstChains } from '../data/chains.ts'
import { uses } from './points.ts'

export interface Chain {
  id: number
  /** The organiser's member id. */
  owner: number
  title: string
  content: ChainBlock[]
  goods: ChainGoods[]
  delivery: ChainDelivery
  startsAt: number
  endsAt: number
  /** Deleted chains are left out of all lists, but their orders still refer to them. */
  isDeleted?: boolean
}

export interface Joined {
  chain: Chain
  delivery: DeliveryType
}

export const joined = new Map<KeptOrder, Joined>()

/** All chains, the newest first. `publishing.ts` adds new ones. */
export const chains = sharedList(() => firstChains().map((chain): Chain => ({ id: nextChainId(), ...chain })))
let count = 0
export const nextChainId = () => ++count

export const statusOf = ({ startsAt, endsAt }: Chain) =>
  now() >= endsAt ? ChainStatus.ended : now() < startsAt ? ChainStatus.notStarted : ChainStatus.running

export const findChain = (id: number | string): Chain =>
  chains().find(one => one.id === Number(id) && !one.isDeleted) ?? refuse('接龙不存在')

export const ownChain = ({ id: owner }: Member, id: number | string): Chain =>
  chains().find(one => one.id === Number(id) && one.owner === owner && !one.isDeleted) ?? refuse('只能管理自己的接龙')

/** The paid orders of a chain, the newest first. */
export const ordersOf = (chain: Chain) =>
  [...joined]
    .filter(([order, { chain: its }]) => its === chain && isPaid(order))
    .map(([order]) => order)
    .toSorted((one, other) => other.pay_at.localeCompare(one.pay_at) || other.id - one.id)

const joiningOf = (order: KeptOrder): ChainParticipation => {
  const { nickname, avatar } = memberById(order.buyer)
  return {
    nickname,
    avatar_url: avatar,
    created_at: timeOf(order.created_at),
    detail: order.detail!.map(({ goods_info: { name, attr_list }, num }) => ({
      goods_name: name,
      num,
      goods_info: { attr_list: (attr_list ?? []).filter(({ attr_name }) => attr_name !== '默认') },
    })),
  }
}

function chainRecordOf(chain: Chain): ChainRecord {
  const { id, title, owner, content, goods, delivery, startsAt, endsAt } = chain
  const { nickname, avatar } = memberById(owner)
  const orders = ordersOf(chain)
  return {
    id,
    title,
    status: statusOf(chain),
    start_at: timeText(startsAt),
    end_at: timeText(endsAt),
    visit_num: viewsOf(chain).length,
    order_num: orders.length,
    order_user_num: new Set(orders.map(({ buyer }) => buyer)).size,
    user: { id: owner, nickname, avatar_url: avatar, username: nickname },
    content,
    goodsUnion: goods.map(goodsRecordOf),
    relayOrders: orders.slice(0, 10).map(joiningOf),
    ...delivery,
  }
}

answer(chainApi.settings, () => ({ is_enable: 1 }))

answer(chainApi.news, () =>
  [...joined]
    .filter(([order]) => isPaid(order))
    .toSorted(([one], [other]) => other.pay_at.localeCompare(one.pay_at))
    .slice(0, 10)
    .map(([{ buyer, pay_at }, { chain }]) => {
      const { nickname, avatar } = memberById(buyer)
      return { avatar_url: avatar, content: `${nickname}${agoText(pay_at)}参与了「${chain.title}」` }
    }),
)

const listed = () => chains().filter(({ isDeleted }) => !isDeleted)

answer(chainApi.list, ({ search = '', user_id, page, limit }) => {
  const word = String(search).trim()
  const found = listed().filter(
    ({ title, owner }) =>
      (!user_id || owner === Number(user_id)) && `${title} ${memberById(owner).nickname}`.includes(word),
  )
  const rows = pageOf(found.map(chainRecordOf), page, limit)
  const organiser = user_id ? members.find(({ id }) => id === Number(user_id)) : undefined
  if (!organiser) return rows
  const info = {
    nickname: organiser.nickname,
    avatar_url: organiser.avatar,
    visit_num: found.flatMap(viewsOf).length,
    order_num: found.reduce((sum, one) => sum + ordersOf(one).length, 0),
  }
  return { ...rows, info }
})

answer(chainApi.joined, ({ page, limit }, { member }) => {
  const mine = listed().filter(one => ordersOf(one).some(({ buyer }) => buyer === member.id))
  return pageOf(mine.map(chainRecordOf), page, limit)
})

answer(chainApi.participations, ({ relay_id, page }) => pageOf(ordersOf(findChain(relay_id)).map(joiningOf), page))

answer(chainApi.detail, ({ relay_id }) => {
  const found = chains().find(({ id }) => id === Number(relay_id)) ?? refuse('接龙不存在')
  return found.isDeleted ? { ...chainRecordOf(found), content: undefined } : chainRecordOf(found)
})

/**
 * Visits of chains; `who` is 0 for visitors. Past visits are made up: every half hour one stranger, who looks twice.
 */
export const views = sharedList(() =>
  chains().flatMap(chain =>
    Array.from({ length: Math.max(0, Math.round((openedAt - chain.startsAt) / HOUR) * 4) }, (_, nth) => ({
      chain,
      who: -1 - Math.floor(nth / 2),
      at: chain.startsAt + nth * 15 * MINUTE,
    })),
  ),
)
const viewsOf = (its: Chain) => views().filter(({ chain }) => chain === its)

answer(chainApi.browse, ({ relay_id }, visit) => {
  const chain = findChain(relay_id)
  views().push({ chain, who: visit.guest ? 0 : visit.member.id, at: now() })
  return null
})

answer(chainApi.end, ({ id }, { member }) => {
  const mine = ownChain(member, id)
  if (statusOf(mine) === ChainStatus.ended) refuse('当前接龙活动已结束')
  mine.endsAt = now()
  mine.startsAt = Math.min(mine.startsAt, mine.endsAt)
  return null
})

answer(chainApi.remove, ({ id }, visit) => {
  const mine = ownChain(visit.member, id)
  if (statusOf(mine) === ChainStatus.running) refuse('正在进行中的接龙活动不得删除')
  mine.isDeleted = true
  visit.msg = '删除成功'
  return null
})

uses.push(id =>
  listed().some(
    one => one.delivery.open_pick_up && one.delivery.pick_up_id === id && statusOf(one) !== ChainStatus.ended,
  )
    ? '有接龙正在使用该自提点，不能删除'
    : undefined,
)
