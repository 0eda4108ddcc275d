import { type PickupPoint, pickupPointApi } from '../../src/server/pickup-point.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import type { Member } from '../members.ts'

const region = { province: '浙江省', city: '杭州市', county: '西湖区' }

/** The points of all members, the oldest first. */
const points: { owner: number; point: PickupPoint }[] = [
  { name: '文三路小区东门', address: '文三路 100 号东门保安亭', linkman: '林小满', mobile: '13800000001', owner: 1 },
  { name: '满满花店', address: '学院路 28 号底商', linkman: '林小满', mobile: '13800000001', owner: 1 },
  { name: '周家客厅', address: '文三路 100 号 5 幢 302 室', linkman: '周一航', mobile: '13800000002', owner: 2 },
].map(({ owner, ...texts }, index) => ({ owner, point: { id: index + 1, ...region, ...texts } }))

let lastId = points.length

/** Other files add checks whether a point is in use. Each returns the reason why it can't be deleted, or undefined. */
export const usageChecks: ((id: number) => string | undefined)[] = []

export const pointOf = ({ id: owner }: Member, id: number | string) =>
  points.find(({ point, owner: pointOwner }) => point.id === Number(id) && pointOwner === owner)?.point ??
  refuse('自提点不存在')

answer(pickupPointApi.list, ({ page, keyword = '' }, { member }) => {
  const ownPoints = points.filter(
    ({ owner, point }) => owner === member.id && `${point.name} ${point.address}`.includes(String(keyword).trim()),
  )
  return pageOf(ownPoints.map(({ point }) => point).toReversed(), page)
})

/** Buyers may see a point only while a chain uses it. */
export const pointInUse = (id: number | string): PickupPoint =>
  points.find(({ point }) => point.id === Number(id) && usageChecks.some(check => check(point.id)))?.point ??
  refuse('自提点不存在')

answer(pickupPointApi.detail, ({ id }, { member }) =>
  usageChecks.some(check => check(Number(id))) ? pointInUse(id) : pointOf(member, id),
)

answer(pickupPointApi.save, ({ id, name, province, city, county, address, linkman, mobile }, { member }) => {
  if (!name.trim()) refuse('请输入自提点名')
  if (!province || !city) refuse('请选择自提点位置')
  if (!address.trim()) refuse('请输入详细地址')
  if (!linkman.trim()) refuse('请输入联系人姓名')
  if (!/^[\d-]{7,13}$/.test(mobile)) refuse('请输入正确的联系电话')
  const fields = { name, province, city, county, address, linkman, mobile }
  if (id) Object.assign(pointOf(member, id), fields)
  else points.push({ owner: member.id, point: { id: ++lastId, ...fields } })
  return null
})

answer(pickupPointApi.remove, ({ id }, visit) => {
  const point = pointOf(visit.member, id)
  const reason = usageChecks.map(check => check(point.id)).find(Boolean)
  if (reason) refuse(reason)
  points.splice(
    points.findIndex(entry => entry.point === point),
    1,
  )
  visit.msg = '删除成功'
  return null
})
