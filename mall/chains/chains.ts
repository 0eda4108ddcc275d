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
import { firstChains } from '../data/chains.ts'
import { type Member, memberById, members } from '../members.ts'
import { isPaid } from '../order-book.ts'
import type { KeptOrder } from '../orders.ts'
import { type ChainGoods, goodsRecordOf, realAttributes } from './chain-goods.ts'
import { usageChecks } from './points.ts'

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

/** What an order has to do with a chain. */
export interface Joined {
  chain: Chain
  delivery: DeliveryType
}

/** The orders of all chains. */
export const joined = new Map<KeptOrder, Joined>()

/** All chains, the newest first. `publishing.ts` adds new ones. */
export const chains = sharedList(() => firstChains().map((chain): Chain => ({ id: nextChainId(), ...chain })))
let lastId = 0
export const nextChainId = () => ++lastId

export const statusOf = ({ startsAt, endsAt }: Chain) =>
  now() >= endsAt ? ChainStatus.ended : now() < startsAt ? ChainStatus.notStarted : ChainStatus.running

export const findChain = (id: number | string): Chain =>
  chains().find(chain => chain.id === Number(id) && !chain.isDeleted) ?? refuse('接龙不存在')

export const ownChain = ({ id: owner }: Member, id: number | string): Chain =>
  chains().find(chain => chain.id === Number(id) && chain.owner === owner && !chain.isDeleted) ??
  refuse('只能管理自己的接龙')

/** The paid orders of a chain, the newest first. */
export const ordersOf = (chain: Chain) =>
  [...joined]
    .filter(([order, joining]) => joining.chain === chain && isPaid(order))
    .map(([order]) => order)
    .toSorted((a, b) => b.pay_at.localeCompare(a.pay_at) || b.id - a.id)

const participationOf = (order: KeptOrder): ChainParticipation => {
  const { nickname, avatar } = memberById(order.buyer)
  return {
    nickname,
    avatar_url: avatar,
    created_at: timeOf(order.created_at),
    detail: order.detail!.map(({ goods_info: { name, attr_list }, num }) => ({
      goods_name: name,
      num,
      goods_info: { attr_list: realAttributes(attr_list) },
    })),
  }
}

/** Orders that a chain's page and the ticker show. */
const LATEST_ORDERS = 10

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
    relayOrders: orders.slice(0, LATEST_ORDERS).map(participationOf),
    ...delivery,
  }
}

answer(chainApi.settings, () => ({ is_enable: 1 }))

answer(chainApi.news, () =>
  [...joined]
    .filter(([order]) => isPaid(order))
    .toSorted(([a], [b]) => b.pay_at.localeCompare(a.pay_at))
    .slice(0, LATEST_ORDERS)
    .map(([{ buyer, pay_at }, { chain }]) => {
      const { nickname, avatar } = memberById(buyer)
      return { avatar_url: avatar, content: `${nickname}${agoText(pay_at)}参与了「${chain.title}」` }
    }),
)

const existingChains = () => chains().filter(({ isDeleted }) => !isDeleted)

answer(chainApi.list, ({ search = '', user_id, page, limit }) => {
  const word = String(search).trim()
  const matches = existingChains().filter(
    ({ title, owner }) =>
      (!user_id || owner === Number(user_id)) && `${title} ${memberById(owner).nickname}`.includes(word),
  )
  const rows = pageOf(matches.map(chainRecordOf), page, limit)
  const organiser = user_id ? members.find(({ id }) => id === Number(user_id)) : undefined
  if (!organiser) return rows
  const info = {
    nickname: organiser.nickname,
    avatar_url: organiser.avatar,
    visit_num: matches.flatMap(viewsOf).length,
    order_num: matches.reduce((sum, chain) => sum + ordersOf(chain).length, 0),
  }
  return { ...rows, info }
})

answer(chainApi.joined, ({ page, limit }, { member }) => {
  const joinedChains = existingChains().filter(chain => ordersOf(chain).some(({ buyer }) => buyer === member.id))
  return pageOf(joinedChains.map(chainRecordOf), page, limit)
})

answer(chainApi.participations, ({ relay_id, page }) =>
  pageOf(ordersOf(findChain(relay_id)).map(participationOf), page),
)

answer(chainApi.detail, ({ relay_id }) => {
  const chain = chains().find(({ id }) => id === Number(relay_id)) ?? refuse('接龙不存在')
  return chain.isDeleted ? { ...chainRecordOf(chain), content: undefined } : chainRecordOf(chain)
})

interface View {
  chain: Chain
  /** A member's id, 0 without a login. Made-up viewers have negative ids. */
  viewer: number
  time: number
}

/** Past views are made up: in each half hour somebody else looks twice. */
export const views = sharedList<View>(() =>
  chains().flatMap(chain =>
    Array.from({ length: Math.max(0, Math.round((openedAt - chain.startsAt) / HOUR) * 4) }, (_, index) => ({
      chain,
      viewer: -1 - Math.floor(index / 2),
      time: chain.startsAt + index * 15 * MINUTE,
    })),
  ),
)
const viewsOf = (chain: Chain) => views().filter(view => view.chain === chain)

answer(chainApi.browse, ({ relay_id }, visit) => {
  const chain = findChain(relay_id)
  views().push({ chain, viewer: visit.guest ? 0 : visit.member.id, time: now() })
  return null
})

answer(chainApi.end, ({ id }, { member }) => {
  const chain = ownChain(member, id)
  if (statusOf(chain) === ChainStatus.ended) refuse('当前接龙活动已结束')
  chain.endsAt = now()
  chain.startsAt = Math.min(chain.startsAt, chain.endsAt)
  return null
})

answer(chainApi.remove, ({ id }, visit) => {
  const chain = ownChain(visit.member, id)
  if (statusOf(chain) === ChainStatus.running) refuse('正在进行中的接龙活动不得删除')
  chain.isDeleted = true
  visit.msg = '删除成功'
  return null
})

usageChecks.push(id =>
  existingChains().some(
    chain => chain.delivery.open_pick_up && chain.delivery.pick_up_id === id && statusOf(chain) !== ChainStatus.ended,
  )
    ? '有接龙正在使用该自提点，不能删除'
    : undefined,
)
