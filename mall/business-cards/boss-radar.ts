import {
  businessCardApi,
  type ChartData,
  RadarSpan,
  SalesMeasure,
  type StaffRow,
  ViewedKind,
} from '../../src/server/business-card.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { type Member, memberById } from '../members.ts'
import { sum } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { cards, departments, HEAD_OF_COMPANY, type KeptCard, ownCard, positionOf, tracks } from './cards.ts'
import { countByDay, figuresOf, filesOf, firstVisits, mostOrdered, progressOf, teamOf } from './clients.ts'

/** Error code when the member may not see the company's figures. */
const NO_RIGHT = 4

/** The cards of a department; 0: of the whole company. Only the head of the company may see them. */
function cardsOf(member: Member, departmentId: number | string) {
  if (ownCard(member).owner !== HEAD_OF_COMPANY) refuse('您没有权限查看', NO_RIGHT)
  return cards().filter(({ department_id }) => !Number(departmentId) || department_id === Number(departmentId))
}
const ownersOf = (member: Member, departmentId: number | string) =>
  cardsOf(member, departmentId).map(({ owner }) => memberById(owner))

answer(businessCardApi.overview, ({ time_type, department_id }, { member }) => {
  const owners = ownersOf(member, department_id)
  return {
    ...figuresOf(owners, time_type),
    stat: {
      client_total: new Set(owners.flatMap(teamOf)).size,
      ...progressOf(owners.flatMap(filesOf)),
    },
    department_list: [{ id: 0, name: '全部部门' }, ...departments],
  }
})

/** What visitors did with the owners' cards. */
const tracksOf = (owners: Member[]) => tracks().filter(({ owner }) => owners.some(({ id }) => id === owner))
answer(businessCardApi.orderChart, ({ time_type, department_id }, { member }) => {
  const clients = new Set(ownersOf(member, department_id).flatMap(owner => teamOf(owner).map(({ id }) => id)))
  const paid = shopOrders().filter(order => clients.has(order.buyer) && paidForGoods(order))
  const orders = countByDay(
    '订单量',
    paid.map(order => order.created_at),
    time_type,
  )
  const amounts = orders.categories.map(day =>
    sum(
      // `day` is the month and the day: "12-31".
      paid.filter(({ created_at }) => created_at.slice(5, 10) === day),
      paidForGoods,
    ),
  )
  return { list: { ...orders, series: [...orders.series, { name: '交易金额', data: amounts }] } }
})
/** Answers with a chart that counts the moments found for each owner by day. */
const chartOf = (name: string, momentsOf: (owner: Member) => number[]) =>
  (({ time_type, department_id }, { member }) => ({
    list: countByDay(name, ownersOf(member, department_id).flatMap(momentsOf).map(timeText), time_type),
  })) as Parameters<typeof answer<{ time_type: number; department_id: number }, { list: ChartData }>>[1]
answer(
  businessCardApi.newClientChart,
  chartOf('新增客户', owner => firstVisits(owner).map(({ time }) => time)),
)
answer(
  businessCardApi.followUpChart,
  chartOf('跟进客户', owner => filesOf(owner).flatMap(({ firstFollowUp }) => firstFollowUp || [])),
)
answer(
  businessCardApi.activityChart,
  chartOf('活跃度', owner => tracksOf([owner]).map(({ time }) => time)),
)
answer(businessCardApi.interests, ({ department_id }, { member }) => {
  const ownTracks = tracksOf(ownersOf(member, department_id))
  const shareOf = (object: string) =>
    ownTracks.filter(track => track.object === object).length / (ownTracks.length || 1)
  return { list: ['名片', '电话号码'].map(name => ({ name, data: shareOf(name) })) }
})

answer(businessCardApi.salesRanking, ({ department_id, page_type, page }, { member }) => {
  const rows = ownersOf(member, department_id).map(owner => {
    const { new_clue_total, team_order_count, team_order_total } = figuresOf([owner], RadarSpan.all)
    const totals: Record<number, number | string> = {
      [SalesMeasure.clients]: teamOf(owner).length,
      [SalesMeasure.leads]: new_clue_total,
      [SalesMeasure.orders]: team_order_count,
      [SalesMeasure.sales]: team_order_total,
    }
    return { avatar_url: owner.avatar, nickname: owner.nickname, total: totals[Number(page_type)] ?? 0 }
  })
  return pageOf(
    rows.sort((a, b) => Number(b.total) - Number(a.total)),
    page,
  )
})
function skillsOf(card: KeptCard) {
  const owner = memberById(card.owner)
  const { new_client_total, browse_total, new_clue_total, team_order_count } = figuresOf([owner], RadarSpan.all)
  return {
    获客: Number(new_client_total),
    浏览: Number(browse_total),
    线索: Number(new_clue_total),
    订单: team_order_count,
    客户: teamOf(owner).length,
    口碑: card.likedBy.size,
  }
}
/** What the best of the company has in each skill. */
const MAX_POINTS = 200
answer(businessCardApi.staffAnalysis, ({ department_id, page }, { member }) => {
  const companySkills = cardsOf(member, 0).map(skillsOf)
  const rows = cardsOf(member, department_id).map(card => {
    const skills = Object.entries(skillsOf(card)).map(([name, value]) => {
      const best = Math.max(1, ...companySkills.map(skills => skills[name as keyof typeof skills]))
      return { name, points: Math.round((MAX_POINTS * value) / best) }
    })
    return {
      avatar_url: card.head_img,
      nickname: card.full_name,
      position_name: positionOf(card),
      radar_data: {
        categories: skills.map(({ name }) => name),
        series: [{ name: '能力', data: skills.map(({ points }) => points) }],
      },
    }
  })
  const pointsOf = ({ radar_data: { series } }: StaffRow) => sum(series[0]!.data!, Number)
  return pageOf(
    rows.toSorted((a, b) => pointsOf(b) - pointsOf(a)),
    page,
  )
})
answer(businessCardApi.popularityRanking, ({ page_type, time_type, department_id, page }, { member }) => {
  const staff = cardsOf(member, department_id)
  if (Number(page_type) === ViewedKind.goods)
    return pageOf(mostOrdered(ownersOf(member, department_id).flatMap(teamOf), time_type), page)
  if (Number(page_type) !== ViewedKind.cards) return pageOf([], page)
  return pageOf(
    staff
      .map(card => {
        const { browse_total, team_order_count } = figuresOf([memberById(card.owner)], time_type)
        return {
          image: card.head_img,
          name: card.full_name,
          position_name: positionOf(card),
          total: browse_total,
          sales: team_order_count,
        }
      })
      .toSorted((a, b) => Number(b.total) - Number(a.total)),
    page,
  )
})
