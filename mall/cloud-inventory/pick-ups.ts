import { ShipmentStatus } from '../../src/server/cloud-inventory.ts'
import { addresses, wholeAddress } from '../addresses.ts'
import { perMember, refuse } from '../answer.ts'
import { DAY, MINUTE, now, timeText } from '../clock.ts'
import type { StockedGoods } from '../goods.ts'
import type { Member } from '../members.ts'
import { parcels } from '../orders.ts'
import { moveUnits, unitMovements } from './agents.ts'

/** An order to deliver goods from an agent's stock to the agent. */
interface PickUp {
  id: number
  goods: StockedGoods
  num: number
  name: string
  mobile: string
  address: string
  /** Unix time in seconds. */
  at: number
  receivedAt?: number
}

/** An agent's orders, the newest first. */
export const pickUps = perMember<PickUp[]>(member => {
  const home = addresses(member)[0]
  return unitMovements(member)
    .filter(({ kind }) => kind === 'cloud_pick_up')
    .map(({ goods, amount, at }, index, { length }) => ({
      id: length - index,
      goods,
      num: -amount,
      name: home?.name ?? member.nickname,
      mobile: home?.mobile ?? member.mobile,
      address: home ? wholeAddress(home) : '',
      at,
      // The newest is still on its way.
      receivedAt: index > 0 ? at + 3 * DAY : undefined,
    }))
})

export const statusOf = ({ at, receivedAt }: PickUp) => {
  if (receivedAt) return ShipmentStatus.received
  return at + MINUTE < now() ? ShipmentStatus.sent : ShipmentStatus.unsent
}

export const findPickUp = (member: Member, id: unknown) =>
  pickUps(member).find(order => order.id === Number(id)) ?? refuse('提货单不存在')

/** The tracking number; empty until the parcel is sent. */
export function trackingNumber(member: Member, order: PickUp) {
  if (statusOf(order) === ShipmentStatus.unsent) return ''
  const number = `XD${order.at}${member.id}`
  parcels.set(number, {
    send_at: timeText(order.at + MINUTE),
    confirm_at: order.receivedAt ? timeText(order.receivedAt) : '',
  })
  return number
}

export function pickUp(member: Member, goods: StockedGoods, num: number, address_id: unknown) {
  const address = addresses(member).find(({ id }) => id === Number(address_id)) ?? refuse('请选择提货地址')
  // The first call reads past orders from the ledger, so it comes before this one is added there.
  const orders = pickUps(member)
  moveUnits('cloud_pick_up', goods, num, member)
  const at = now()
  const { name, mobile } = address
  orders.unshift({ id: orders.length + 1, goods, num, name, mobile, address: wholeAddress(address), at })
}

export function receive(member: Member, id: unknown) {
  const order = findPickUp(member, id)
  if (statusOf(order) !== ShipmentStatus.sent) refuse('该提货单不能确认收货')
  order.receivedAt = now()
}
