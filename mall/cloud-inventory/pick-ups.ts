import { ShipmentStatus } from '../../src/server/cloud-inventory.ts'
import { addresses, wholeAddress } from '../addresses.ts'
import { perMember, refuse } from '../answer.ts'
import { DAY, MINUTE, now, timeText } from '../clock.ts'
import type { StockedGoods } from '../goods.ts'
import type { Member } from '../members.ts'
import { parcels } from '../orders.ts'
import { moveUnits, unitMoves } from './agents.ts'

/** Goods of the stock that an agent has had sent home. */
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

/** The newest first. */
export const pickUps = perMember<PickUp[]>(member => {
  const home = addresses(member)[0]
  return unitMoves(member)
    .filter(({ kind }) => kind === 'cloud_pick_up')
    .map(({ goods, amount, at }, place, { length }) => ({
      id: length - place,
      goods,
      num: -amount,
      name: home?.name ?? member.nickname,
      mobile: home?.mobile ?? member.mobile,
      address: home ? wholeAddress(home) : '',
      at,
      receivedAt: place > 0 ? at + 3 * DAY : undefined,
    }))
})

export const statusOf = ({ at, receivedAt }: PickUp) => {
  if (receivedAt) return ShipmentStatus.received
  return at + MINUTE < now() ? ShipmentStatus.sent : ShipmentStatus.unsent
}

export const findPickUp = (member: Member, id: unknown) =>
  pickUps(member).find(one => one.id === Number(id)) ?? refuse('提货单不存在')

/** The tracking number; empty until the parcel is sent. */
export function trackingNumber(member: Member, one: PickUp) {
  if (statusOf(one) === ShipmentStatus.unsent) return ''
  const number = `XD${one.at}${member.id}`
  parcels.set(number, {
    send_at: timeText(one.at + MINUTE),
    confirm_at: one.receivedAt ? timeText(one.receivedAt) : '',
  })
  return number
}

export function pickUp(member: Member, goods: StockedGoods, num: number, address_id: unknown) {
  const to = addresses(member).find(({ id }) => id === Number(address_id)) ?? refuse('请选择提货地址')
  // Reads the earlier ones from the ledger, before this one is added there.
  const all = pickUps(member)
  moveUnits('cloud_pick_up', goods, num, member)
  const at = now()
  const { name, mobile } = to
  all.unshift({ id: all.length + 1, goods, num, name, mobile, address: wholeAddress(to), at })
}

export function receive(member: Member, id: unknown) {
  const one = findPickUp(member, id)
  if (statusOf(one) !== ShipmentStatus.sent) refuse('该提货单不能确认收货')
  one.receivedAt = now()
}
