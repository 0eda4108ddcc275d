/*
 * Sells a box of courses as unlisted goods through the ordinary goods order. The activity call
 * shows the courses on offer, `chosenCourses` checks an order that contains the box and returns
 * the course ids, and a hook later turns the ids of a paid order into gift purchases. Ownership
 * itself is kept with the purchases, not here.
 */
import { courseApi } from '../../src/server/course.ts'
import type { MallOrderAsk } from '../../src/server/order.ts'
import { answer, onEveryRequest, refuse } from '../answer.ts'
import { timeOf } from '../clock.ts'
import { addUnlistedGoods } from '../goods.ts'
import type { Member } from '../members.ts'
import { isPaid } from '../order-book.ts'
import { everyOrder, type KeptOrder } from '../orders.ts'
import { picture } from '../pictures.ts'
import { findCourse, addGiftCourses, isInUnpaidOrder, owns } from './purchases.ts'

const ACTIVITY_ID = 1
const COURSES_IN_BOX = 3
/**
 * Looked up at load time, so an id without a course fails at once. This order is also the order of
 * the ids that `chosenCourses` returns.
 */
const offeredCourses = [1, 8, 10, 12, 6, 2, 4].map(findCourse)

const [box] = addUnlistedGoods([
  {
    id: 9501,
    name: `学堂课程盒：任选${COURSES_IN_BOX}门课程，附学习手册`,
    subtitle: '学习手册寄到家，课程付款后即可观看',
    category: 82,
    price: 199,
    marketPrice: 399,
    sales: 268,
    stock: 500,
    unit: '盒',
    brand: '',
    pictures: ['course-box.webp'],
    attributes: [],
    detail: ['含学习手册一本、练习卡一套。所选课程在付款后开通，退款后关闭。'],
    tags: [],
  },
])
Object.assign(box!, { soldOnly: `请在课程活动中选好${COURSES_IN_BOX}门课程后直接购买`, atMost: 1 })

answer(courseApi.activity, ({ activity_id }, visit) => {
  if (Number(activity_id) !== ACTIVITY_ID) refuse('活动不存在')
  return {
    banners: [picture('banner-box.webp')],
    activity: { id: ACTIVITY_ID, name: `任选${COURSES_IN_BOX}门课程`, select_number: COURSES_IN_BOX, good_id: box!.id },
    courses: offeredCourses.map(course => ({
      id: course.id,
      logo: picture(`bundle-${course.id}.webp`),
      course_name: course.name,
      is_buy: Number(!visit.guest && owns(visit.member, course)),
    })),
  }
})

/** The courses chosen for a box; undefined for orders without a box. */
export function chosenCourses({ list, course_data }: MallOrderAsk, member: Member) {
  const lines = list.flatMap(({ goods_list }) => goods_list)
  if (!lines.some(({ id }) => Number(id) === box!.id)) return undefined
  // Filtering the offer instead of the request drops ids that aren't on offer and counts a
  // repeated id once.
  const chosen = offeredCourses.filter(({ id }) => course_data?.course_list?.map(Number).includes(id))
  // Both lengths matter: [1, 1, 8] gives two chosen courses, and [1, 8, 10, 99] gives three out of
  // four ids. Without `course_data` nothing is chosen, so the first test refuses before the second
  // reads the missing list.
  if (chosen.length !== COURSES_IN_BOX || course_data.course_list.length !== COURSES_IN_BOX)
    refuse(`请先在课程活动中选择${COURSES_IN_BOX}门课程`)
  // The box has to be the only line of the order, with a quantity of one.
  if (lines.length > 1 || Number(lines[0]!.num) !== 1) refuse('每次限购1件')
  for (const course of chosen) {
    if (owns(member, course)) refuse(`您已拥有《${course.name}》，请重新选择`)
    if (isInUnpaidOrder(member, course)) refuse(`《${course.name}》在另一笔待付款订单中`)
  }
  return chosen.map(({ id }) => id)
}

const completedOrders = new WeakSet<KeptOrder>()

// Opens the courses once their box is paid.
onEveryRequest(everyOrder, order => {
  // The hook can meet the same paid order again; without `completedOrders` it would add the
  // courses each time.
  if (!order.courses || !isPaid(order) || completedOrders.has(order)) return
  completedOrders.add(order)
  addGiftCourses(order, order.courses.map(findCourse), timeOf(order.pay_at))
})
