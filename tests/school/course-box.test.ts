import { expect, it } from 'vitest'
import { courseApi } from '@/server/course'
import { orderApi } from '@/server/order'
import { findMember } from '../../mall/members'
import { refundOrder } from '../../mall/order-book'
import { orders } from '../../mall/orders'
import { open } from '../phone'

const first = findMember('13800000001')!
const activity = 'plugins/businessSchool/activity/activity?activity_id=1'

it('buys a box with three chosen courses, which close after a refund', async () => {
  const phone = await open(activity)
  await phone.sees('课程选择 - 7选3')
  for (const name of [/^短视频运营/, /^好评从沟通/, /^私域成交/, /^月度经营/]) await phone.tap(name)
  await phone.sees('已选课程：3')
  // A new choice takes the freed place.
  await phone.tap(/^好评从沟通/)
  await phone.tap(/^月度经营/)
  await phone.tap('立即购买')
  await phone.sees('学堂课程盒')
  expect(phone.text()).not.toContain('加入购物车')
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.sees('合计')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  expect(phone.asked(orderApi.submit)[0]!.course_data).toEqual({ activity_id: 1, course_list: [1, 12, 10] })

  // Courses in an unpaid order can't be bought again.
  const single = await open('plugins/businessSchool/payment/payment?courseId=12')
  await single.sees('该课程在待付款订单中')
  const pay = await open(`pages/order/pay?orderId=${orders(first)[0]!.id}`)
  await pay.tap('确认支付')
  await pay.typePassword()
  await pay.sees('我的订单')

  const mine = await open('plugins/businessSchool/my_course/my_course')
  await mine.sees(/月度经营复盘怎么做 .* 购买成功/)
  const course = await open('plugins/businessSchool/details/details?courseId=12')
  await course.rests()
  expect(course.text()).not.toContain('订阅课程')

  refundOrder(orders(first)[0]!)
  const after = await open('plugins/businessSchool/my_course/my_course')
  await after.sees(/月度经营复盘怎么做 [^¥]* 商品失效/)
  const closed = await open('plugins/businessSchool/details/details?courseId=12')
  await closed.sees('订阅课程')
})

it('opens an owned course instead of choosing it, and refuses a box without courses', async () => {
  const phone = await open(activity)
  await phone.tap(/^社群运营实战/)
  await phone.rests()
  expect(phone.asked(courseApi.detail)).toHaveLength(1)

  const goods = await open('pages/goods/detail?proId=9501')
  await goods.tap('立即购买')
  await goods.tap('确定')
  await goods.tap('去支付')
  await goods.sees('请先在课程活动中选择3门课程')
})
