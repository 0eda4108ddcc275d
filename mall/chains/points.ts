import { type PickupPoint, pickupPoint } from '../../src/server/pickup-point.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import type { Member } from '../members.ts'

interface OwnedPoint extends PickupPoint {
  owner: number
}

const place = { province: '浙江省', city: '杭州市', county: '西湖区' }

/** Of all members, the oldest first. */
const points: OwnedPoint[] = [
  { name: '文三路小区东门', address: '文三路 100 号东门保安亭', linkman: '林小满', mobile: '13800000001', owner: 1 },
  { name: '满满花店', address: '学院路 28 号底商', linkman: '林小满', mobile: '13800000001', owner: 1 },
  { name: '周家客厅', address: '文三路 100 号 5 幢 302 室', linkman: '周一航', mobile: '13800000002', owner: 2 },
].map((point, at) => ({ id: at + 1, ...place, ...point }))

let count = points.length

/** Reasons why a point has to stay, each asked before it is taken out. */
export const uses: ((id: number) => string | undefined)[] = []

const shown = ({ owner: _, ...point }: OwnedPoint): PickupPoint => point

export const pointOf = ({ id: owner }: Member, id: number | string) =>
  points.find(one => one.id === Number(id) && one.owner === owner) ?? refuse('自提点不存在')

answer(pickupPoint.list, ({ page, keyword = '' }, { member }) => {
  const mine = points.filter(
    ({ owner, name, address }) => owner === member.id && `${name} ${address}`.includes(String(keyword).trim()),
  )
  return pageOf(mine.map(shown).toReversed(), page)
})

/** Where buyers go; whoever else asks learns nothing of it. */
export const pointInUse = (id: number | string): PickupPoint => {
  const point = points.find(one => one.id === Number(id) && uses.some(why => why(one.id)))
  return shown(point ?? refuse('自提点不存在'))
}

answer(pickupPoint.detail, ({ id }, { member }) =>
  uses.some(why => why(Number(id))) ? pointInUse(id) : shown(pointOf(member, id)),
)

answer(pickupPoint.save, ({ id, name, province, city, county, address, linkman, mobile }, { member }) => {
  if (!name.trim()) refuse('请输入自提点名')
  if (!province || !city) refuse('请选择自提点位置')
  if (!address.trim()) refuse('请输入详细地址')
  if (!linkman.trim()) refuse('请输入联系人姓名')
  if (!/^[\d-]{7,13}$/.test(mobile)) refuse('请输入正确的联系电话')
  const given = { name, province, city, county, address, linkman, mobile }
  if (id) Object.assign(pointOf(member, id), given)
  else points.push({ id: ++count, owner: member.id, ...given })
  return null
})

answer(pickupPoint.remove, ({ id }, visit) => {
  const point = pointOf(visit.member, id)
  const reason = uses.map(why => why(point.id)).find(Boolean)
  if (reason) refuse(reason)
  points.splice(points.indexOf(point), 1)
  visit.msg = '删除成功'
  return null
})
