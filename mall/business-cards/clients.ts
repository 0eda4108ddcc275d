import {
  businessCardApi,
  type ChartData,
  type ClientInfo,
  type ClientsAsk,
  ClientStage,
  type PopularProduct,
  type RadarClient,
  type RadarFigures,
  RadarSpan,
} from '../../src/server/business-card.ts'
import { Referral } from '../../src/server/customer.ts'
import { answer, pageOf, perMember, refuse } from '../answer.ts'
import { DAY, dayText, minuteText, now, timeText } from '../clock.ts'
import { findGoods, goodsCard } from '../goods.ts'
import { type Member, memberById } from '../members.ts'
import { total } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { customersOf, referrerOf } from '../referrals.ts'
import { businessCard, ownCard, positionOf, shareTitleOf, type Track, tracks } from './cards.ts'

/** Names of the `ClientStage`s. */
const STAGES = ['新客户', '意向客户', '比较客户', '待成交客户', '已成交客户']

/** What an owner has noted about a client. */
interface ClientFile {
  /** A `ClientStage`. */
  stage: number
  /** Time of the owner's first follow-up; 0: none yet. */
  firstFollowUp: number
  info: ClientInfo | null
  notes: { time: number; text: string }[]
}

const files = perMember(() => new Map<number, ClientFile>())
function fileOf(owner: Member, client: Member) {
  const ownFiles = files(owner)
  if (!ownFiles.has(client.id))
    ownFiles.set(client.id, { stage: ClientStage.none, firstFollowUp: 0, info: null, notes: [] })
  return ownFiles.get(client.id)!
}

const tracksOf = (owner: Member) => tracks().filter(track => track.owner === owner.id)

/** Clients were referred by the owner, directly or not, or have visited the owner's card. */
function isClient(owner: Member, client: Member) {
  for (let referrer = referrerOf(client); referrer; referrer = referrerOf(referrer)) if (referrer === owner) return true
  return tracksOf(owner).some(({ visitor }) => visitor === client.id)
}
function clientOf(owner: Member, id: number | string) {
  const client = memberById(id)
  return isClient(owner, client) ? client : refuse('这不是您的客户')
}

const rowOf = (owner: Member, client: Member): RadarClient => ({
  user_id: client.id,
  nickname: client.nickname,
  avatar_url: client.avatar,
  mobile: client.mobile,
  // Whether the client can be called.
  status: client.mobile ? 1 : 0,
  status_name: STAGES[fileOf(owner, client).stage]!,
})

function clientsPage(owner: Member, [direct, indirect]: [Member[], Member[]], ask: ClientsAsk, keywords = '') {
  const rows = (Number(ask.flag) === Referral.indirect ? indirect : direct)
    .filter(client => `${client.nickname} ${fileOf(owner, client).info?.full_name ?? ''}`.includes(keywords))
    .filter(client => !Number(ask.user_type) || fileOf(owner, client).stage === Number(ask.user_type))
  return {
    ...pageOf(
      rows.map(client => rowOf(owner, client)),
      ask.page,
    ),
    stat: { direct_push_total: direct.length, space_push_total: indirect.length },
  }
}

/** The member's direct and indirect customers. */
export const teamOf = (member: Member) => [...customersOf(member), ...customersOf(member, Referral.indirect)]

/** Direct and indirect clients. Other visitors of the card count as direct ones. */
function clientsOf(member: Member): [Member[], Member[]] {
  const known = new Set([member, ...teamOf(member)])
  const visitors = new Set(tracksOf(member).map(({ visitor }) => memberById(visitor)))
  return [
    [...customersOf(member), ...[...visitors].filter(visitor => !known.has(visitor))],
    customersOf(member, Referral.indirect),
  ]
}

/** Comes after every time in text order. */
const NO_END = '9'
const ordersOf = (buyers: Member[], since = '', until = NO_END) => {
  const ids = new Set(buyers.map(({ id }) => id))
  return shopOrders().filter(order => ids.has(order.buyer) && order.created_at >= since && order.created_at < until)
}
const paidBy = (...choice: Parameters<typeof ordersOf>) => {
  const paid = ordersOf(...choice).filter(paidForGoods)
  return { count: paid.length, sum: total(paid, paidForGoods), buyers: new Set(paid.map(({ buyer }) => buyer)).size }
}

/** Number of days in each `RadarSpan`. */
const SPAN_DAYS: Record<number, number> = {
  [RadarSpan.yesterday]: 1,
  [RadarSpan.days7]: 7,
  [RadarSpan.days15]: 15,
  [RadarSpan.days30]: 30,
}
/** The first day of a `RadarSpan` and the day after it. All but yesterday include today. */
function spanOf(type: number | string): [since: string, until: string] {
  const daysAgo = (days: number) => dayText(now() - days * DAY)
  if (Number(type) === RadarSpan.yesterday) return [daysAgo(1), daysAgo(0)]
  const days = SPAN_DAYS[Number(type)]
  return [days ? daysAgo(days - 1) : '', NO_END]
}

/** The first action of each visitor of a card. */
export function firstVisits(owner: Member) {
  const first = new Map<number, Track>()
  for (const track of tracksOf(owner))
    if (track.time <= (first.get(track.visitor)?.time ?? track.time)) first.set(track.visitor, track)
  return [...first.values()]
}

export function figuresOf(owners: Member[], type: number | string): RadarFigures {
  const [since, until] = spanOf(type)
  const isWithin = ({ time }: Track) => timeText(time) >= since && timeText(time) < until
  const recentTracks = owners.flatMap(owner => tracksOf(owner).filter(isWithin))
  const { count, sum, buyers } = paidBy(owners.flatMap(teamOf), since, until)
  const countAtStage = (stage: number) =>
    owners.reduce((total, owner) => total + [...files(owner).values()].filter(file => file.stage === stage).length, 0)
  const visitors = owners.reduce((total, owner) => total + firstVisits(owner).filter(isWithin).length, 0)
  return {
    new_client_total: visitors,
    browse_total: recentTracks.filter(({ action }) => action === '查看').length,
    new_clue_total: visitors,
    team_order_count: count,
    team_order_total: sum,
    order_user_total: buyers,
    intent_total: countAtStage(ClientStage.interested),
    compare_total: countAtStage(ClientStage.comparing),
    clinch_total: countAtStage(ClientStage.closing),
  }
}

/** Leads in the card centre. */
const SHOWN_LEADS = 5
answer(businessCardApi.centre, ({ time_type }, { member }) => {
  const card = ownCard(member)
  const newest = new Map<number, Track>()
  for (const track of tracksOf(member).sort((a, b) => b.time - a.time))
    if (!newest.has(track.visitor)) newest.set(track.visitor, track)
  return {
    ...figuresOf([member], time_type),
    user_data: {
      id: card.id,
      user_id: member.id,
      avatar_url: card.head_img,
      nickname: card.full_name,
      position_name: positionOf(card),
      app_share_pic: picture('logo.webp'),
      app_share_title: shareTitleOf(card),
    },
    new_clue_list: {
      list: [...newest.values()].slice(0, SHOWN_LEADS).map(({ visitor, time }) => {
        const { nickname, avatar, mobile } = memberById(visitor)
        return {
          user_id: visitor,
          user_data: { avatar_url: avatar, nickname, mobile },
          // Without the seconds.
          time: minuteText(time),
        }
      }),
    },
  }
})

answer(businessCardApi.clients, ({ keywords, ...ask }, { member }) => {
  const levels = clientsOf(member)
  const clients = levels.flat()
  const clientFiles = clients.map(client => fileOf(member, client))
  const team = teamOf(member)
  const { count, sum } = paidBy(team)
  return {
    ...clientsPage(member, levels, ask, keywords),
    header_stat: {
      client_total: clients.length,
      ...progressOf(clientFiles),
      fans_total: businessCard(member)?.likedBy.size ?? 0,
      team_total: team.length,
      team_order_count: count,
      team_order_total: sum,
    },
  }
})
answer(businessCardApi.leads, (ask, { member }) => {
  const visitors = new Set(tracksOf(member).map(({ visitor }) => visitor))
  const [direct, indirect] = clientsOf(member).map(level => level.filter(({ id }) => visitors.has(id)))
  return clientsPage(member, [direct!, indirect!], ask)
})
answer(businessCardApi.team, ({ user_id, ...ask }, { member }) =>
  clientsPage(member, clientsOf(clientOf(member, user_id)), ask),
)
function follow(owner: Member, client: Member) {
  const file = fileOf(owner, client)
  file.firstFollowUp ||= now()
  return file
}
answer(businessCardApi.classifyClient, ({ user_id, user_type }, { member }) => {
  if (!(Number(user_type) > ClientStage.none && Number(user_type) <= ClientStage.closed)) refuse('请选择客户阶段')
  follow(member, clientOf(member, user_id)).stage = Number(user_type)
  return null
})

/** Paid orders that make a client a regular buyer. */
const REGULAR_ORDERS = 5
/** Tags that the mall sets by itself. */
function tagsOf(owner: Member, client: Member) {
  const actions = new Set(tracksOf(owner).flatMap(({ visitor, action }) => (visitor === client.id ? [action] : [])))
  const { count } = paidBy([client])
  return [
    actions.has('查看') && '看过名片',
    actions.has('复制') && '存了电话',
    actions.has('点赞') && '点过赞',
    actions.has('转发') && '转发过名片',
    count && (count >= REGULAR_ORDERS ? '经常下单' : '下过单'),
  ].filter(tag => typeof tag === 'string')
}

answer(businessCardApi.client, ({ user_id }, { member }) => {
  const client = clientOf(member, user_id)
  const { info, stage } = fileOf(member, client)
  return {
    id: client.id,
    user_id: client.id,
    user: { avatar_url: client.avatar, nickname: client.nickname },
    basic_info: info && { ...info, from: '名片' },
    auto_tag: tagsOf(member, client),
    diy_tag: [{ name: STAGES[stage]! }],
  }
})
answer(businessCardApi.saveClient, ({ id, basic_info }, { member }) => {
  const { from: _, ...info } = basic_info
  if (info.mobile && !/^1\d{10}$/.test(info.mobile)) refuse('手机号格式有误')
  fileOf(member, clientOf(member, id)).info = info
  return null
})
answer(businessCardApi.addFollowUp, ({ user_id, remark }, { member }) => {
  if (!remark.trim()) refuse('请输入跟进记录')
  follow(member, clientOf(member, user_id)).notes.unshift({ time: now(), text: remark })
  return null
})

/** When a client did something, and the client's name and picture. */
const momentOf = (time: number, { id, avatar, nickname }: Member) => ({
  date: dayText(time),
  // Hours and minutes.
  time: timeText(time).slice(11, 16),
  user_id: id,
  user_data: { avatar_url: avatar, nickname },
})
answer(businessCardApi.followUps, ({ user_id, page }, { member }) => {
  const client = clientOf(member, user_id)
  return pageOf(
    fileOf(member, client).notes.map(({ time, text }) => ({ ...momentOf(time, client), text })),
    page,
  )
})

/** What visitors did with the owner's card, the newest first. */
const actionsOf = (owner: Member) =>
  tracksOf(owner)
    .sort((a, b) => b.time - a.time)
    .map(({ time, visitor, action, object }) => ({
      ...momentOf(time, memberById(visitor)),
      text: '',
      action_name: action,
      type_name: object,
    }))
answer(businessCardApi.actions, ({ page }, { member }) => pageOf(actionsOf(member), page))
answer(businessCardApi.browsingHistory, ({ user_id, date = '', page }, { member }) => {
  const client = clientOf(member, user_id)
  const actions = actionsOf(member).filter(action => action.user_id === client.id)
  /** How often the client had viewed the same thing by then. Earlier actions have a higher index. */
  const timesUntil = (index: number) =>
    actions.slice(index).filter(({ type_name }) => type_name === actions[index]!.type_name).length
  return pageOf(
    actions
      .map((action, index) => ({ ...action, text: `第${timesUntil(index)}次` }))
      .filter(action => action.date.startsWith(date)),
    page,
  )
})

/** Products in a list of the most popular ones. */
const MAX_POPULAR = 10
/** The products that clients ordered most in a period: `total` counts orders, `sales` pieces that were paid for. */
export function mostOrdered(clients: Member[], type: number | string): PopularProduct[] {
  const countsByGoods = new Map<number, { total: number; sales: number }>()
  for (const order of ordersOf(clients, ...spanOf(type)))
    for (const { goods_id, num } of order.detail ?? []) {
      const { total, sales } = countsByGoods.get(goods_id) ?? { total: 0, sales: 0 }
      countsByGoods.set(goods_id, { total: total + 1, sales: sales + (paidForGoods(order) ? Number(num) : 0) })
    }
  return [...countsByGoods]
    .toSorted(([, a], [, b]) => b.total - a.total || b.sales - a.sales)
    .slice(0, MAX_POPULAR)
    .map(([model_id, counts]) => {
      const { name, cover_pic } = goodsCard(findGoods(model_id))
      return { model_id, name, image: cover_pic, ...counts }
    })
}

answer(businessCardApi.actionsByKind, ({ time_type }, { member }) => {
  const { browse_total, new_client_total, team_order_count } = figuresOf([member], time_type)
  return {
    list: [
      { name: '浏览量', total: browse_total },
      { name: '访客', total: new_client_total },
      { name: '订单数', total: team_order_count },
    ],
    hot_list: mostOrdered(teamOf(member), time_type),
  }
})

/** A chart that counts moments by day, up to today. Moments are written as texts. */
export function countByDay(name: string, moments: string[], type: number | string): ChartData {
  const days = SPAN_DAYS[Number(type)] ?? 30
  const dates = Array.from({ length: days }, (_, index) => dayText(now() - (days - 1 - index) * DAY))
  return {
    // Month and day.
    categories: dates.map(date => date.slice(5)),
    series: [{ name, data: dates.map(date => moments.filter(moment => moment.startsWith(date)).length) }],
  }
}

answer(businessCardApi.clientAnalysis, ({ time_type, user_id }, { member }) => {
  const client = clientOf(member, user_id)
  const clientTracks = tracksOf(member).filter(({ visitor }) => visitor === client.id)
  const countOf = (object: Track['object']) => clientTracks.filter(track => track.object === object).length
  return {
    interest_list: [
      { name: '名片', data: countOf('名片') },
      { name: '电话号码', data: countOf('电话号码') },
    ],
    access_list: countByDay(
      '访问',
      clientTracks.map(({ time }) => timeText(time)),
      time_type,
    ),
    user_source: {
      categories: ['名片', '商城', '分享'],
      series: [
        { name: '来源', data: [clientTracks.length, paidBy([client]).count, referrerOf(client) === member ? 1 : 0] },
      ],
    },
    hot_list: mostOrdered([client], time_type),
  }
})

export const filesOf = (owner: Member) => [...files(owner).values()]

/** How many clients are being followed up, and how many have bought. */
export const progressOf = (clientFiles: ClientFile[]) => ({
  follow_total: clientFiles.filter(({ stage, firstFollowUp }) => firstFollowUp && stage < ClientStage.closed).length,
  deal_total: clientFiles.filter(({ stage }) => stage === ClientStage.closed).length,
})
