import type { PickupPoint } from '../../src/server/pickup-point.ts'
import {
  type Joining,
  type Relay,
  relay,
  type RelayBlock,
  type RelayDelivery,
  type RelayGoods,
} from '../../src/server/relay.ts'
import { answer, pageOf, refuse, together } from '../answer.ts'
import type { CatalogueGoods } from '../data/catalogue.ts'
import { agoText, DAY, HOUR, MINUTE, now, opened, timeOf, timeText } from '../clock.ts'
import { findGoods, recordOf, type StockedGoods, stockElsewhere } from '../goods.ts'
import { type Member, memberById, members } from '../members.ts'
import type { Merchant } from '../merchants.ts'
import { isPaid } from '../order-book.ts'
import type { KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { uses } from './points.ts'

/** One kind of goods in a chain, with what its writer tells of it. */
export interface ChainGoods {
  goods: StockedGoods
  /** 1 the writer's own, 2 the mall's. */
  type: 1 | 2 | 3
  /** 0: none. */
  minimum_num: number
  restriction_num: number
  /** Addresses. */
  pictures: string[]
  video_url: string
  detail: string
  /** Of a supplier's goods: who gets how much for each kind, by its name. */
  supplied?: { by: Merchant; costs: Map<string, number> }
}

export interface Chain {
  id: number
  /** The member who has written it. */
  owner: number
  title: string
  content: RelayBlock[]
  goods: ChainGoods[]
  delivery: RelayDelivery
  startsAt: number
  endsAt: number
  /** Out of every list; its orders know it still. */
  isDeleted?: boolean
}

/** What an order has to do with a chain. */
export interface Joined {
  chain: Chain
  /** 1 by courier, 2 fetched. */
  delivery: 1 | 2
  point?: PickupPoint
}

export const joined = new Map<KeptOrder, Joined>()

/** Everybody's, the newest first: whoever publishes one writes into it. */
export const chains = together(firstChains)
let count = 0
export const nextChainId = () => ++count

const OWN = 20_000
let ownCount = 0

export interface OwnGoods {
  name: string
  price: number
  /** 0: none. */
  original_price?: number
  stock: number
  unit?: string
  attributes?: CatalogueGoods['attributes']
  /** Addresses. */
  pictures: string[]
  detail?: string
  video_url?: string
  minimum_num?: number
  restriction_num?: number
}

/** Puts on sale what a member sells to others. */
export function sellOwn({
  name,
  price,
  original_price = 0,
  stock,
  unit = '份',
  pictures,
  ...more
}: OwnGoods): ChainGoods {
  const id = OWN + ++ownCount
  const attributes = more.attributes ?? []
  const record = { id, name, subtitle: '', category: 71, price, marketPrice: original_price || price, unit, attributes }
  const [goods] = stockElsewhere([{ ...record, sales: 0, stock, brand: '', pictures: [''], detail: [], tags: [] }])
  for (const sku of goods!.skus) {
    Object.assign(sku, { price: price.toFixed(2), pic_url: pictures[0] ?? '' })
    sku.stock = Math.floor(stock / goods!.skus.length)
  }
  Object.assign(goods!, { soldOnly: '该商品只能在接龙中购买', isPrivate: true })
  const { minimum_num = 0, restriction_num = 0, video_url = '', detail = '' } = more
  return { goods: goods!, type: 1, minimum_num, restriction_num, pictures, video_url, detail }
}

/** Goods of the mall that a member recommends. */
export function recommend(id: number, { minimum_num = 0, restriction_num = 0 } = {}): ChainGoods {
  const goods = findGoods(id)
  const pictures = goods.pictures.map(picture)
  return { goods, type: 2, minimum_num, restriction_num, pictures, video_url: '', detail: recordOf(goods).detail }
}

export const stateOf = ({ startsAt, endsAt }: Chain): 0 | 1 | 2 => (now() >= endsAt ? 2 : now() < startsAt ? 0 : 1)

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

const stockOf = ({ skus }: StockedGoods) => skus.reduce((sum, { stock }) => sum + stock, 0)

export const relayGoodsOf = (one: ChainGoods, at: number): RelayGoods => {
  const { goods, type, minimum_num, restriction_num, pictures, video_url, detail } = one
  const record = recordOf(goods)
  return {
    goods_id: goods.id,
    type,
    minimum_num,
    restriction_status: restriction_num ? 1 : 0,
    restriction_num,
    attr: goods.skus.map(({ id, price, stock, pic_url }) => ({ id, price, stock, pic_url })),
    goods: {
      id: goods.id,
      goods_warehouse_id: goods.id,
      price: goods.skus[0]!.price,
      goods_stock: goods.isPutAway ? 0 : stockOf(goods),
      attr_groups: JSON.stringify(record.attr_groups),
      use_attr: record.use_attr,
      status: goods.isPutAway ? 0 : 1,
      sort: at + 1,
      goodsWarehouse: {
        name: goods.name,
        cover_pic: pictures[0] ?? '',
        original_price: goods.marketPrice > goods.price ? goods.marketPrice.toFixed(2) : '0',
        cost_price: '0',
        pic_url: JSON.stringify(pictures.map((pic_url, place) => ({ id: place + 1, pic_url }))),
        video_url,
        detail,
        unit: goods.unit,
      },
    },
  }
}

const joiningOf = (order: KeptOrder): Joining => {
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

export function relayOf(chain: Chain): Relay {
  const { id, title, owner, content, goods, delivery, startsAt, endsAt } = chain
  const { nickname, avatar } = memberById(owner)
  const orders = ordersOf(chain)
  return {
    id,
    title,
    status: stateOf(chain),
    start_at: timeText(startsAt),
    end_at: timeText(endsAt),
    visit_num: viewsOf(chain).length,
    order_num: orders.length,
    order_user_num: new Set(orders.map(({ buyer }) => buyer)).size,
    user: { id: owner, nickname, avatar_url: avatar, username: nickname },
    content,
    goodsUnion: goods.map(relayGoodsOf),
    relayOrders: orders.slice(0, 10).map(joiningOf),
    ...delivery,
  }
}

answer(relay.setting, () => ({ is_enable: 1 }))

answer(relay.news, () =>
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

answer(relay.list, ({ search = '', user_id, page, limit }) => {
  const word = String(search).trim()
  const found = listed().filter(
    ({ title, owner }) =>
      (!user_id || owner === Number(user_id)) && `${title} ${memberById(owner).nickname}`.includes(word),
  )
  const rows = pageOf(found.map(relayOf), page, limit)
  const writer = user_id ? members.find(({ id }) => id === Number(user_id)) : undefined
  if (!writer) return rows
  const info = {
    nickname: writer.nickname,
    avatar_url: writer.avatar,
    visit_num: found.flatMap(viewsOf).length,
    order_num: found.reduce((sum, one) => sum + ordersOf(one).length, 0),
  }
  return { ...rows, info }
})

answer(relay.joined, ({ page, limit }, { member }) => {
  const mine = listed().filter(one => ordersOf(one).some(({ buyer }) => buyer === member.id))
  return pageOf(mine.map(relayOf), page, limit)
})

answer(relay.joinings, ({ relay_id, page }) => pageOf(ordersOf(findChain(relay_id)).map(joiningOf), page))

answer(relay.detail, ({ relay_id }) => {
  const found = chains().find(({ id }) => id === Number(relay_id)) ?? refuse('接龙不存在')
  return found.isDeleted ? { ...relayOf(found), content: undefined } : relayOf(found)
})

/** Who has opened a chain, and when; visitors are 0. Before today strangers came by, one every half hour, who looked twice. */
export const views = together(() =>
  chains().flatMap(chain =>
    Array.from({ length: Math.max(0, Math.floor((opened - chain.startsAt) / HOUR) * 4) }, (_, nth) => ({
      chain,
      who: -1 - Math.floor(nth / 2),
      at: chain.startsAt + nth * 15 * MINUTE,
    })),
  ),
)
const viewsOf = (its: Chain) => views().filter(({ chain }) => chain === its)

answer(relay.browse, ({ relay_id }, visit) => {
  const chain = findChain(relay_id)
  views().push({ chain, who: visit.guest ? 0 : visit.member.id, at: now() })
  return null
})

answer(relay.end, ({ id }, { member }) => {
  const mine = ownChain(member, id)
  if (stateOf(mine) === 2) refuse('当前接龙活动已结束')
  mine.endsAt = now()
  mine.startsAt = Math.min(mine.startsAt, mine.endsAt)
  return null
})

answer(relay.remove, ({ id }, visit) => {
  const mine = ownChain(visit.member, id)
  if (stateOf(mine) === 1) refuse('正在进行中的接龙活动不得删除')
  mine.isDeleted = true
  visit.msg = '删除成功'
  return null
})

uses.push(id =>
  listed().some(one => one.delivery.open_pick_up && one.delivery.pick_up_id === id && stateOf(one) < 2)
    ? '有接龙正在使用该自提点，不能删除'
    : undefined,
)

const text = (content: string): RelayBlock => ({ type: 4, content })
const pictures = (type: 1 | 3, ...names: string[]): RelayBlock => ({
  type,
  content: JSON.stringify(names.map(name => picture(`${name}.webp`))),
})

const fetched = (pick_up_id: number): RelayDelivery => ({
  open_postage: 0,
  postage: '0.00',
  postage_free_money: '0.00',
  open_pick_up: 1,
  pick_up_id,
  default_delivery: 2,
})
const sent = (postage: number, postage_free_money: number): RelayDelivery => ({
  open_postage: 1,
  postage: postage.toFixed(2),
  postage_free_money: postage_free_money.toFixed(2),
  open_pick_up: 0,
  pick_up_id: 0,
  default_delivery: 1,
})

/** Chains that there were before today; the first is a neighbour's and runs, with goods to fetch or to be sent. */
function firstChains(): Chain[] {
  const write = (
    owner: number,
    title: string,
    content: RelayBlock[],
    goods: ChainGoods[],
    delivery: RelayDelivery,
    starts: number,
    ends: number,
  ): Chain => ({
    id: nextChainId(),
    owner,
    title,
    content: content.map((block, at) => ({ ...block, id: at + 1 })),
    goods,
    delivery,
    startsAt: now() + starts,
    endsAt: now() + ends,
  })
  const own = (name: string, price: number, original_price: number, stock: number, file: string, more = {}) =>
    sellOwn({
      name,
      price,
      original_price,
      stock,
      pictures: [picture(`${file}.webp`)],
      detail: `${name}，数量有限，先到先得。`,
      ...more,
    })

  return [
    write(
      2,
      '周末草莓拼单，周六早上现摘',
      [
        text('大棚就在隔壁村，周六清早摘，中午前到小区。怕压的可以到我家门口自己取，也可以快递到家。'),
        pictures(3, 'fresh-strawberry', 'fresh-grape', 'fresh-melon'),
      ],
      [
        own('奶油草莓 两斤装', 45, 59, 60, 'fresh-strawberry', { restriction_num: 5 }),
        own('阳光青提 一串', 29.9, 39.9, 40, 'fresh-grape', { minimum_num: 2 }),
        own('麒麟西瓜', 19.9, 0, 30, 'fresh-melon', {
          attributes: [{ name: '大小', values: [{ name: '半个' }, { name: '整个' }] }],
        }),
      ],
      { ...fetched(3), open_postage: 1, default_delivery: 2 },
      -5 * HOUR,
      2 * DAY,
    ),
    write(
      1,
      '满满花店：每周一束，给家里换个心情',
      [text('花材每周三到店，扎好后通知大家来拿。花瓶自备，麻烦早点来，放久了花会渴。'), pictures(1, 'fresh-roses')],
      [
        own('向日葵 五枝', 39, 49, 20, 'fresh-sunflower'),
        own('玫瑰 十枝', 59, 79, 25, 'fresh-roses', { restriction_num: 3 }),
      ],
      { ...fetched(2), open_postage: 1 },
      -26 * HOUR,
      DAY,
    ),
    write(
      3,
      '手工面包，周五出炉',
      [
        text('无添加，当天烤当天发。满 60 元包邮，同城第二天到。'),
        pictures(3, 'fresh-toast', 'fresh-croissant', 'fresh-baguette'),
      ],
      [
        own('北海道吐司', 22, 0, 50, 'fresh-toast', {
          attributes: [{ name: '切法', values: [{ name: '切片' }, { name: '整条' }] }],
        }),
        own('黄油可颂 四只', 32, 40, 40, 'fresh-croissant'),
      ],
      sent(8, 60),
      -3 * HOUR,
      30 * HOUR,
    ),
    write(
      4,
      '用了半年才敢推荐的两样东西',
      [text('都是商城的货，商家直接发，坏了照样退换。')],
      [recommend(12), recommend(49)],
      sent(10, 2000),
      -8 * HOUR,
      4 * DAY,
    ),
    write(
      1,
      '多肉拼盘，下周开团',
      [text('自己养的，服过盆，随手浇水就能活。'), pictures(1, 'fresh-succulent')],
      [own('多肉拼盘 六棵', 35, 48, 30, 'fresh-succulent')],
      sent(6, 99),
      3 * DAY,
      6 * DAY,
    ),
    write(
      1,
      '冬至饺子，感谢大家捧场',
      [text('三种馅，冻好了来拿。'), pictures(1, 'fresh-dumplings')],
      [own('手工水饺 五十只', 42, 0, 0, 'fresh-dumplings')],
      fetched(1),
      -9 * DAY,
      -2 * DAY - 20 * MINUTE,
    ),
  ]
}
