import { businessCardApi, RadarSpan, type StaffRow, ViewedKind } from '../../src/server/business-card.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { timeText } from '../clock.ts'
import { type Member, memberById } from '../members.ts'
import { sum } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { cards, departments, type KeptCard, ownCard, positionOf, tracks } from './cards.ts'
import { daily, figuresOf, filesOf, firstLooks, mostOrdered, progressOf, teamOf } from './clients.ts'

/** The cards of a department. Only the owner of the first card may see them. */
function staff(member: Member, department: number | string) {
  if (ownCard(member).owner !== 1) refuse('您没有权限查看', 4)
  return cards().filter(({ department_id }) => !Number(department) || department_id === Number(department))
}
const ownersOf = (member: Member, department: number | string) =>
  staff(member, department).map(({ owner }) => memberById(owner))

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

const seenBy = (owners: Member[]) => tracks().filter(({ owner }) => owners.some(({ id }) => id === owner))
answer(businessCardApi.orderChart, ({ time_type, department_id }, { member }) => {
  const clients = new Set(ownersOf(member, department_id).flatMap(owner => teamOf(owner).map(({ id }) => id)))
  const paid = shopOrders().filter(order => clients.has(order.buyer) && paidForGoods(order))
  const orders = daily(
    '订单量',
    paid.map(order => order.created_at),
    time_type,
  )
  const amounts = orders.categories.map(day =>
    sum(
      paid.filter(({ created_at }) => created_at.slice(5, 10) === day),
      paidForGoods,
    ),
  )
  return { list: { ...orders, series: [...orders.series, { name: '交易金额', data: amounts }] } }
})
const moments = (name: string, of: (owner: Member) => number[]) =>
  (({ time_type, department_id }, { member }) => ({
    list: daily(name, ownersOf(member, department_id).flatMap(of).map(timeText), time_type),
  })) as Parameters<typeof answer<{ time_type: number; department_id: number }, { list: ReturnType<typeof daily> }>>[1]
answer(
  businessCardApi.newClientChart,
  moments('新增客户', owner => firstLooks(owner).map(({ at }) => at)),
)
answer(
  businessCardApi.followUpChart,
  moments('跟进客户', owner => filesOf(owner).flatMap(({ followed }) => followed || [])),
)
answer(
  businessCardApi.activityChart,
  moments('活跃度', owner => seenBy([owner]).map(({ at }) => at)),
)
answer(businessCardApi.interests, ({ department_id }, { member }) => {
  const seen = seenBy(ownersOf(member, department_id))
  const share = (what: string) => seen.filter(track => track.what === what).length / (seen.length || 1)
  return { list: ['名片', '电话号码'].map(name => ({ name, data: share(name) })) }
})

answer(businessCardApi.salesRanking, ({ department_id, page_type, page }, { member }) => {
  const rows = ownersOf(member, department_id).map(owner => {
    const { new_clue_total, team_order_count, team_order_total } = figuresOf([owner], RadarSpan.all)
    const total = [teamOf(owner).length, new_clue_total, team_order_count, team_order_total][Number(page_type) - 1]
    return { avatar_url: owner.avatar, nickname: owner.nickname, total: total ?? 0 }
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
/** In each skill the best of the company has 200 points. */
answer(businessCardApi.staffAnalysis, ({ department_id, page }, { member }) => {
  const all = staff(member, 0).map(skillsOf)
  const rows = staff(member, department_id).map(card => {
    const skills = Object.entries(skillsOf(card)).map(([name, value]) => {
      const best = Math.max(1, ...all.map(one => one[name as keyof typeof one]))
      return { name, points: Math.round((200 * value) / best) }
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
  const achieved = ({ radar_data: { series } }: StaffRow) => sum(series[0]!.data!, Number)
  return pageOf(
    rows.toSorted((one, other) => achieved(other) - achieved(one)),
    page,
  )
})
answer(businessCardApi.popularityRanking, ({ page_type, time_type, department_id, page }, { member }) => {
  const people = staff(member, department_id)
  if (Number(page_type) === ViewedKind.goods)
    return pageOf(mostOrdered(ownersOf(member, department_id).flatMap(teamOf), time_type), page)
  if (Number(page_type) !== ViewedKind.cards) return pageOf([], page)
  return pageOf(
    people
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
      .toSorted((one, other) => Number(other.total) - Number(one.total)),
    page,
  )
})
