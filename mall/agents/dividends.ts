import { Referral } from '../../src/server/customer.ts'
import type { OrderItem } from '../../src/server/order.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import {
  storeBonusApi,
  StoreJoinType,
  type StoreApplicationForm,
  type StoreDay,
  type StoreGate,
} from '../../src/server/store-bonus.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { DAY, dayText, minuteText, now, timeOf } from '../clock.ts'
import { findGoods, goodsCard, addUnlistedGoods } from '../goods.ts'
import { maskMobile, isLoggedIn, type Member, memberById, members, initialMembers } from '../members.ts'
import { total, yuan } from '../money.ts'
import { isPaid, piecesKept } from '../order-book.ts'
import { hasOpenRefund, type KeptOrder, orders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { programme, sharedOf } from '../programmes.ts'
import { customersOf, referrerOf } from '../referrals.ts'
import { joinedOn, keptLines } from './team.ts'

interface Store {
  owner: Member
  name: string
  logo: string
  link_name: string
  mobile: string
  /** An index of `LEVELS`. */
  level: 1 | 2
  created_at: string
  suggest_name: string
  suggest_mobile: string
}

/** Stores from before today, by their owner's id. */
const INITIAL_STORES: Record<number, [name: string, picture: number]> = {
  1: ['小满生活铺', 3],
  2: ['一航优选', 5],
  3: ['知夏花房', 8],
  5: ['苏木的厨房', 9],
  7: ['糖糖烘焙', 10],
}

const storeRecords = perMember((owner): { store?: Store } => {
  const [name, pictureNumber] = (initialMembers.includes(owner) && INITIAL_STORES[owner.id]) || []
  if (!name) return {}
  const { nickname: link_name, mobile } = owner
  // Members with higher ids opened their stores later.
  const created_at = minuteText(now() - (90 - owner.id * 9) * DAY)
  const store = { owner, name, logo: picture(`store-${pictureNumber}.webp`), link_name, mobile, created_at }
  return { store: { ...store, level: owner.id === 1 ? 2 : 1, suggest_name: '', suggest_mobile: '' } }
})

const applications = applicationList<StoreApplicationForm>({
  fault: ({ by, form: { name } }) =>
    (members.some(member => storeRecords(member).store?.name === name) && '店铺名称已被使用，请换一个名称') ||
    (!entryOrderOf(by) && '开店商品已退款，请重新购买'),
  accept({ by: owner, form: { name, link_name, mobile, suggest_name, suggest_mobile } }) {
    entryOrderOf(owner)!.final = line => isEntryProduct(line) && '店铺已开通，开店商品不能退款'
    const store = { owner, name, link_name, mobile, suggest_name, suggest_mobile, level: 1 } as const
    storeRecords(owner).store = { ...store, logo: picture('store-11.webp'), created_at: minuteText() }
  },
})

const storeOf = (member: Member) => storeRecords(member).store ?? refuse('您还不是店铺代理')

/** Stores of a member's direct or indirect customers. */
const recommendedStores = (member: Member, referral: number = Referral.direct) =>
  customersOf(member, referral).flatMap(customer => storeRecords(customer).store ?? [])

const LEVELS = ['普通店铺', '银牌店铺', '金牌店铺']
/**
 * Shares of an order: for the store's owner, for the owner's referrer, and for the referrer's referrer. An earning's
 * `kind` is its index here.
 */
const RATES = [0.03, 0.01, 0.005]

/** The member's store, if it was open when the order was placed. */
function openStore(owner: Member | undefined, { created_at }: KeptOrder): Store | undefined {
  const store = owner && storeRecords(owner).store
  return store && created_at >= store.created_at ? store : undefined
}

/** The store that earns with an order. */
const storeOfOrder = (order: KeptOrder) => openStore(referrerOf(memberById(order.buyer)), order)

const earnings = programme({
  title: '店铺分红',
  kind: 'store_bonus',
  shares(order, paid) {
    const owner = storeOfOrder(order)?.owner
    const referrer = owner && referrerOf(owner)
    const owners = [owner, referrer, referrer && referrerOf(referrer)]
    return RATES.flatMap((rate, kind) => {
      const member = owners[kind]
      return member && openStore(member, order) ? [{ to: member.id, kind, amount: paid * rate }] : []
    })
  },
})

/** Orders that a member's store earns with, newest first. Those of recommended stores aren't the member's own. */
const salesFor = (member: Member) =>
  earnings(member).map(earning => ({ ...earning, store: storeOfOrder(earning.order)!, isOwn: earning.kind === 0 }))
type Sale = ReturnType<typeof salesFor>[number]

const isKept = ({ isLost }: Sale) => !isLost
const isSettled = (sale: Sale) => sale.isSettled
const isWaiting = (sale: Sale) => isKept(sale) && !isSettled(sale)
const turnover = (sales: Sale[]) => total(sales, ({ order }) => sharedOf(order))
const commission = (sales: Sale[]) => total(sales, ({ amount }) => amount)
const buyers = (sales: Sale[]) => new Set(sales.map(({ order }) => order.buyer)).size
const returningBuyers = (sales: Sale[]) => {
  const buyerIds = sales.map(({ order }) => order.buyer)
  return new Set(buyerIds.filter((id, index) => buyerIds.indexOf(id) !== index)).size
}

const entryProducts = addUnlistedGoods(
  [
    { id: 9201, name: '店铺代理启动礼包', price: 199, pictures: ['goods-20.webp'], sales: 326 },
    { id: 9202, name: '店铺代理畅销组合', price: 399, pictures: ['goods-33.webp'], sales: 158 },
  ].map(goods => ({
    ...goods,
    subtitle: '付款后即可申请店铺代理',
    category: 55,
    marketPrice: goods.price * 1.5,
    stock: 999,
    unit: '份',
    brand: '',
    attributes: [],
    detail: ['含店铺首批样品和陈列物料，付款后即可提交店铺资料。'],
    tags: [],
  })),
)
const isEntryProduct = ({ goods_id }: OrderItem) => entryProducts.some(({ id }) => id === goods_id)
/** The order that entitles a member to open a store. A refund ends that. */
const entryOrderOf = (member: Member) =>
  orders(member).find(
    order =>
      isPaid(order) &&
      !hasOpenRefund(order) &&
      order.detail!.some(line => isEntryProduct(line) && piecesKept(order, line)),
  )

const gateOf = (member: Member): StoreGate => {
  if (storeRecords(member).store) return 'is_store'
  const application = applications.last(member)
  if (!application) return 'none'
  return application.state === ReviewStatus.refused ? 'refuse' : 'apply'
}

const CONDITIONS: Record<StoreGate, string> = {
  none: '购买任一商品即可申请',
  apply: '资料审核中，请耐心等待',
  refuse: '购买任一商品即可申请',
  is_store: '您已是店铺代理',
}

answer(storeBonusApi.gate, (_, { member }) => gateOf(member))
answer(storeBonusApi.conditions, (_, { member }) => ({
  desc: '<h2>开一家自己的店铺</h2><p>客户在您的店铺下单，您得到分红。推荐其他店铺加入，还能从它们的营业额中获得服务佣金。</p>',
  join_type: StoreJoinType.byPurchase,
  goods_list: entryProducts.map(goodsCard).map(({ id, cover_pic, name, price, sales }) => ({
    id,
    cover_pic,
    name,
    price: String(price),
    sales: Number(sales),
  })),
  join_condition: CONDITIONS[gateOf(member)],
  can_join: Number(Boolean(entryOrderOf(member)) && ['none', 'refuse'].includes(gateOf(member))),
}))
answer(storeBonusApi.apply, (form, visit) => {
  const { member } = visit
  const gate = gateOf(member)
  if (gate === 'is_store') refuse('您已是店铺代理')
  if (gate === 'apply') refuse('您的申请正在审核中')
  if (!entryOrderOf(member)) refuse('请先购买指定商品')
  if (![form.name, form.link_name, form.mobile, form.province_id, form.address].every(Boolean)) refuse('资料不完整')
  applications.send(member, form)
  visit.msg = '提交成功'
  return null
})
answer(storeBonusApi.application, (_, { member }) => {
  const gate = gateOf(member)
  if (gate === 'none') refuse('您还没有提交申请')
  return {
    apply: { status: ReviewStatus.inReview, title: '资料审核中', content: '我们会尽快审核，请耐心等待' },
    refuse: { status: ReviewStatus.refused, title: '审核未通过', content: applications.last(member)?.reason ?? '' },
    is_store: { status: ReviewStatus.approved, title: '审核通过', content: '您已是店铺代理' },
  }[gate]
})

answer(storeBonusApi.summary, (_, { member }) => {
  const { logo, name, level } = storeOf(member)
  const sales = salesFor(member).filter(isKept)
  const today = sales.filter(({ order, isOwn }) => isOwn && order.created_at.startsWith(dayText()))
  return {
    logo,
    name,
    level_name: LEVELS[level]!,
    today_sale_money: turnover(today),
    today_user: customersOf(member).filter(
      customer => isLoggedIn(customer) || today.some(({ order }) => order.buyer === customer.id),
    ).length,
    today_new_user: customersOf(member).filter(customer => joinedOn(customer) === dayText()).length,
    today_order_user: buyers(today),
    forzen_commission: commission(sales.filter(isWaiting)),
    settled_commission: commission(sales.filter(isSettled)),
  }
})
answer(storeBonusApi.profile, (_, { member }) => {
  const { owner, level, ...store } = storeOf(member)
  const referrer = referrerOf(owner)
  return {
    ...store,
    mobile: maskMobile(store.mobile),
    level,
    level_name: LEVELS[level]!,
    level_desc: '客户订单分红 3%\n推荐店铺 A 营业额 1%，店铺 B 营业额 0.5%',
    commission_msg: '直推 1%，间推 0.5%',
    settle_time: '客户确认收货后',
    suggest_name: store.suggest_name || (referrer?.nickname ?? ''),
    suggest_mobile: store.suggest_mobile || (referrer ? maskMobile(referrer.mobile) : ''),
  }
})
answer(storeBonusApi.saveProfile, ({ logo, suggest_name, suggest_mobile }, visit) => {
  const store = storeOf(visit.member)
  Object.assign(store, {
    logo: logo || store.logo,
    suggest_name: store.suggest_name || suggest_name,
    suggest_mobile: store.suggest_mobile || suggest_mobile,
  })
  visit.msg = '保存成功'
  return null
})
answer(
  storeBonusApi.rules,
  () =>
    '<h2>分红怎么算</h2><p>客户在店铺下单并确认收货后，按实付金额的 3% 结算分红。</p><h2>服务店铺</h2><p>您直接推荐的店铺是服务店铺 A，由它们推荐的是服务店铺 B。它们的客户下单，您分别得到 1% 和 0.5%。</p><h2>退款</h2><p>已取消和已退款的订单不计分红。</p>',
)

const stateOf = (sale: Sale) => (isKept(sale) ? (isSettled(sale) ? '已结算' : '待结算') : '无效')
/** By the mall's `status` in requests. The first stands for all. */
const STATES = ['', '待结算', '已结算', '无效']

answer(storeBonusApi.orders, ({ store_id, status, keyword, page }, { member }) => {
  const ownStore = storeOf(member)
  const stores = [ownStore, ...recommendedStores(member), ...recommendedStores(member, Referral.indirect)]
  const rows = salesFor(member).filter(
    sale =>
      (!store_id || sale.store.owner.id === Number(store_id)) &&
      (!Number(status) || stateOf(sale) === STATES[Number(status)]) &&
      memberById(sale.order.buyer).nickname.includes(String(keyword)),
  )
  return {
    ...pageOf(
      rows.map(sale => {
        const { order, store, amount } = sale
        const { avatar, nickname } = memberById(order.buyer)
        return {
          id: order.id,
          avatar_url: avatar,
          nickname,
          created_at: order.created_at,
          status_msg: stateOf(sale),
          goods: keptLines(order).map(({ goods_info }) => goods_info.name),
          store_name: store.name,
          order_no: order.order_no,
          pay_price: yuan(sharedOf(order)),
          commission: yuan(sale.isLost ? 0 : amount),
        }
      }),
      page,
    ),
    store_list: stores.map(({ owner, name }) => ({ store_id: owner.id, name })),
  }
})
answer(storeBonusApi.clients, ({ page }, { member }) =>
  pageOf(
    customersOf(storeOf(member).owner).map(({ id, avatar, nickname, mobile }) => ({
      id,
      avatar_url: avatar,
      nickname,
      user_id: id,
      mobile: maskMobile(mobile),
      time: `加入时间：${joinedOn(memberById(id))}`,
    })),
    page,
  ),
)

/** The client's dates may have no zeros, as 2026-1-5. */
const padDate = (text: string) =>
  text
    .split('-')
    .map(part => part.padStart(2, '0'))
    .join('-')

answer(storeBonusApi.serviceStores, ({ direct, search_date_type, start_date, end_date, keyword, page }, { member }) => {
  // Refuses members without a store.
  storeOf(member)
  /** The length of the period before today. Undefined for chosen dates. */
  const days = [1, 7, 30][Number(search_date_type)]
  const isWithin = ({ order }: Sale) => {
    const day = order.created_at.slice(0, 10)
    if (days) return day >= dayText(now() - days * DAY) && day < dayText()
    return !start_date || (day >= padDate(start_date) && day <= padDate(end_date))
  }
  const stores = [
    ...(Number(direct) === Referral.indirect ? [] : recommendedStores(member)),
    ...(Number(direct) === Referral.direct ? [] : recommendedStores(member, Referral.indirect)),
  ]
  return pageOf(
    stores
      .filter(({ name }) => name.includes(String(keyword)))
      .map(store => {
        const sales = salesFor(store.owner).filter(sale => sale.isOwn && isKept(sale) && isWithin(sale))
        return {
          id: store.owner.id,
          logo: store.logo,
          name: store.name,
          level_name: LEVELS[store.level]!,
          created_at: store.created_at,
          order_money: turnover(sales),
          order_num: sales.length,
        }
      }),
    page,
  )
})
const BESTSELLER_COUNT = 10
answer(storeBonusApi.bestsellers, (_, { member }) => {
  const sold = new Map<number, number>()
  for (const { order, isOwn } of salesFor(member).filter(isKept))
    for (const line of isOwn ? keptLines(order) : [])
      sold.set(line.goods_id, (sold.get(line.goods_id) ?? 0) + piecesKept(order, line))
  return [...sold]
    .toSorted(([, one], [, other]) => other - one)
    .slice(0, BESTSELLER_COUNT)
    .map(([id, sales]) => {
      const { cover_pic, name, price } = goodsCard(findGoods(id))
      return { goods_id: id, cover_pic, name, price: String(price), sales }
    })
})
answer(storeBonusApi.commissions, ({ page }, { member }) => {
  const settled = salesFor(member)
    .filter(isSettled)
    .toSorted((one, other) => other.order.confirm_at.localeCompare(one.order.confirm_at))
  return {
    ...pageOf(
      settled.map(({ order, store, isOwn, amount }) => ({
        id: order.id,
        type_msg: isOwn ? '客户订单分红' : '服务店铺佣金',
        desc: `${store.name}，订单 ${order.order_no}`,
        created_at: order.confirm_at,
        money: yuan(amount),
      })),
      page,
    ),
    total_income: commission(settled.filter(({ isOwn }) => !isOwn)),
  }
})

answer(storeBonusApi.totals, (_, { member }) => {
  const sales = salesFor(member).filter(isKept)
  const ownSales = sales.filter(({ isOwn }) => isOwn)
  return {
    money: turnover(ownSales),
    order_num: ownSales.length,
    commission: commission(sales),
    order_user_num: buyers(ownSales),
    customer_num: customersOf(member).length,
    order_buy_user_num: returningBuyers(ownSales),
    direct_store_num: recommendedStores(member).length,
    indirect_store_num: recommendedStores(member, Referral.indirect).length,
  }
})

/** Makes a function that counts a figure of a member's sales between two days. */
const ofSales =
  (count: (sales: Sale[]) => number | string, withRecommendedStores = false) =>
  (member: Member, first: string, last: string) =>
    count(
      salesFor(member).filter(sale => {
        const day = sale.order.created_at.slice(0, 10)
        return isKept(sale) && (sale.isOwn || withRecommendedStores) && day >= first && day <= last
      }),
    )
/** The charts, with the field of a day for the value. */
const charts = [
  [storeBonusApi.turnoverChart, 'price', ofSales(turnover)],
  [storeBonusApi.orderChart, 'count', ofSales(sales => sales.length)],
  [storeBonusApi.commissionChart, 'money', ofSales(commission, true)],
  [storeBonusApi.buyerChart, 'count', ofSales(buyers)],
  [storeBonusApi.returningBuyerChart, 'count', ofSales(returningBuyers)],
  [
    storeBonusApi.customerChart,
    'count',
    (member: Member, first: string, last: string) =>
      customersOf(member).filter(customer => joinedOn(customer) >= first && joinedOn(customer) <= last).length,
  ],
] as const
for (const [entry, value, count] of charts)
  answer(entry, ({ search_date_type }, { member }) => {
    // `search_date_type` 1: seven days; 2: a month; 3: three months.
    const dayCount = { 1: 7, 2: 30, 3: 90 }[Number(search_date_type)] ?? 7
    const dates = Array.from({ length: dayCount }, (_, index) => dayText(now() - (dayCount - 1 - index) * DAY))
    return {
      time: `${dates[0]} 至 ${dates.at(-1)}`,
      total: count(member, dates[0]!, dates.at(-1)!),
      list: dates.map((date): StoreDay => ({
        day: date.slice('2026-'.length),
        date,
        [value]: count(member, date, date),
      })),
    }
  })
answer(storeBonusApi.recommendedStores, ({ page, indirect }, { member }) => {
  const stores = recommendedStores(member, Number(indirect) ? Referral.indirect : Referral.direct)
  return {
    ...pageOf(
      stores.map(({ owner, name, created_at }) => ({ id: owner.id, name, created_at: dayText(timeOf(created_at)) })),
      page,
    ),
    count: stores.length,
  }
})
