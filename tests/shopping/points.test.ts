import { expect, it } from 'vitest'
import '../../mall/http'
import { dispatch } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { findMember, logIn } from '../../mall/members'
import { refundOrder } from '../../mall/order-book'
import { orders } from '../../mall/orders'
import { pointsApi, PointsStatus } from '../../src/server/distribution'
import type { PageOf } from '../../src/server/endpoint'
import { orderApi, OrderStatus } from '../../src/server/order'
import { userApi } from '../../src/server/user'

it('gives points once products are received, and takes them back with a refund', async () => {
  const member = findMember('13800000004')!
  const headers = { 'x-access-token': logIn(member) }
  const points = async () => {
    await dispatch(userApi.info, {}, headers)
    return holding(member, 'score')
  }
  const onTheWay = async () => {
    const { data } = await dispatch(pointsApi.log, { page: 1, status: PointsStatus.pending }, headers)
    return (data as PageOf<unknown>).pagination!.total_count
  }
  const before = await points()
  const onItsWay = orders(member).find(({ status }) => status === OrderStatus.sent)!
  const waiting = await onTheWay()
  await dispatch(orderApi.confirm, { order_id: onItsWay.id }, headers)
  const promised = onItsWay.detail!.map(({ goods_info }) => Math.floor(Number(goods_info.total_original_price) / 10))
  expect(await points()).toBe(before + promised[0]! + promised[1]!)
  expect(await onTheWay()).toBe(waiting! - 1)
  refundOrder(onItsWay, { lines: onItsWay.detail!.slice(0, 1) })
  expect(await points()).toBe(before + promised[1]!)
})
