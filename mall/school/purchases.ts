import { courseApi, SellType } from '../../src/server/course.ts'
import { answer, pageOf, refuse, sharedList } from '../answer.ts'
import { DAY, now, openedAt, timeText } from '../clock.ts'
import { checkPaymentPassword, addPastMovements, move } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { sum, yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { everyOrder, type KeptOrder } from '../orders.ts'
import { startPayment } from '../payment-app.ts'
import { picture } from '../pictures.ts'
import { recalculateDues } from '../programmes.ts'
import { courses, type KeptCourse } from './courses.ts'

const BY_BALANCE = 1
const BY_APP = 2

interface Purchase {
  id: number
  /** The member's number. */
  buyer: number
  course: KeptCourse
  paid: number
  orderno: string
  way: typeof BY_BALANCE | typeof BY_APP
  /** It came with goods. */
  isGift?: boolean
  /** The order for those goods; sample purchases have none. */
  order?: KeptOrder
  isInvalid?: boolean
  at: number
}

export const findCourse = (id: number | string) =>
  courses.find(course => course.id === Number(id)) ?? refuse('课程不存在')

const past = (id: number, buyer: number, course: number, daysAgo: number, more: Partial<Purchase> = {}): Purchase => ({
  id,
  buyer,
  course: findCourse(course),
  paid: Number(findCourse(course).price),
  orderno: `KC2026${String(id).padStart(8, '0')}`,
  way: BY_APP,
  at: openedAt - daysAgo * DAY,
  ...more,
})

/** All purchases, newest first. */
const purchases = sharedList(() => [
  past(9, 7, 1, 1),
  past(8, 6, 4, 2),
  past(7, 5, 2, 3),
  past(6, 4, 4, 3),
  past(5, 3, 2, 4),
  past(4, 2, 1, 5),
  past(1, 1, 2, 6, { way: BY_BALANCE }),
  past(2, 1, 4, 20, { isGift: true, paid: 0 }),
  past(3, 1, 6, 40, { isGift: true, isInvalid: true, paid: 0 }),
])
addPastMovements(member => (member.id === 1 ? [[6, 'balance', -99, '购买课程', 'order']] : []))

/** The goods that the course came with were refunded. */
const isInvalid = ({ isInvalid: was, order }: Purchase) => was || (order && !paidForGoods(order))

export const owns = (member: Member, course: KeptCourse) =>
  purchases().some(purchase => purchase.buyer === member.id && purchase.course === course && !isInvalid(purchase))

/** The course is part of an unpaid order for goods. */
export const isWaiting = (member: Member, course: KeptCourse) =>
  everyOrder().some(
    ({ buyer, status, courses: chosen }) => buyer === member.id && !status && chosen?.includes(course.id),
  )

/** Purchases that were paid by themselves, not with goods. */
export const paidPurchases = () =>
  purchases()
    .filter(({ paid }) => paid)
    .map(purchase => ({ ...purchase, customer: memberById(purchase.buyer), created_at: timeText(purchase.at) }))

interface CourseOrder {
  id: number
  orderno: string
  buyer: Member
  courses: KeptCourse[]
  total: number
}

const orders: CourseOrder[] = []

function chosen(list: { id: number }[], member: Member) {
  const wanted = list.map(({ id }) => findCourse(id))
  if (!wanted.length) refuse('请选择课程')
  for (const course of wanted) {
    if (owns(member, course)) refuse('您已拥有该课程，可直接观看')
    if (isWaiting(member, course)) refuse('该课程在待付款订单中，请先付款或取消订单')
    if (course.sell_type === SellType.levels) refuse('该课程仅限指定会员观看')
  }
  return { courses: wanted, total: sum(wanted, ({ price }) => price) }
}

answer(courseApi.preview, ({ list }, { member }) => {
  const { courses, total } = chosen(list, member)
  return {
    list: courses.map(course => ({ ...course, line_off_price: lineOff(course) })),
    total_price: yuan(total),
  }
})

/** The struck-through price. */
export const lineOff = ({ price }: KeptCourse) => (Number(price) ? yuan(Number(price) * 1.5) : '0.00')

answer(courseApi.submit, ({ list }, { member }) => {
  const id = orders.length + 1
  const orderno = `KC${now()}${String(id).padStart(4, '0')}`
  orders.push({ id, orderno, buyer: member, ...chosen(list, member) })
  return { orderno }
})

const orderOf = (member: Member, isIt: (order: CourseOrder) => boolean) =>
  orders.find(order => order.buyer === member && isIt(order)) ?? refuse('订单不存在')

answer(courseApi.toPay, ({ orderno }, { member }) => {
  const { id, total } = orderOf(member, order => order.orderno === orderno)
  return {
    union_id: id,
    amount: yuan(total),
    pay_password_status: Number(total > 0),
    is_pay_password: Number(!!member.paymentPassword),
  }
})

/** Refuses to sell a course twice: two checkouts may be open. */
function mustBeOpen(order: CourseOrder) {
  if (order.courses.some(course => owns(order.buyer, course) || isWaiting(order.buyer, course)))
    refuse('您已拥有该课程，请勿重复支付')
}

function add(purchase: Omit<Purchase, 'id'>) {
  purchases().unshift({ id: Math.max(...purchases().map(({ id }) => id)) + 1, ...purchase })
  recalculateDues()
}

/** Adds the courses of a paid order for goods. */
export function handOut(order: KeptOrder, chosen: KeptCourse[], at: number) {
  const { buyer, order_no: orderno, paidFrom } = order
  const way = paidFrom ? BY_BALANCE : BY_APP
  for (const course of chosen) add({ buyer, course, paid: 0, orderno, way, isGift: true, order, at })
}

function complete(order: CourseOrder, way: Purchase['way']) {
  mustBeOpen(order)
  const { buyer, orderno } = order
  for (const course of order.courses)
    add({ buyer: buyer.id, course, paid: Number(course.price), orderno, way, at: now() })
}

answer(courseApi.pay, ({ union_id, pay_type, pay_price, transaction_password }, { member }) => {
  const order = orderOf(member, ({ id }) => id === Number(union_id))
  mustBeOpen(order)
  if (Number(pay_price) !== order.total) refuse('支付金额有误')
  if (order.total) checkPaymentPassword(member, transaction_password)
  if (pay_type === 'wechat' && order.total) return startPayment(order.total, () => complete(order, BY_APP))
  if (pay_type !== 'balance') refuse('不支持的支付方式')
  if (order.total) move(member, 'balance', -order.total, '购买课程', 'order', order.orderno)
  complete(order, BY_BALANCE)
  return {}
})

answer(courseApi.paidPage, ({ orderno }, { member }) => {
  if (!purchases().some(purchase => purchase.buyer === member.id && purchase.orderno === orderno))
    refuse('订单尚未支付')
  return {
    pay_sucess_conf: {
      is_pay_success_customize: 1,
      pay_success_picture: picture('menu-school.webp'),
      pay_success_text: '每天学一课，一个月后看得见变化。学习中有疑问，欢迎在课程评论里留言。',
    },
  }
})

const head = ({ course }: Purchase) => ({
  logo: course.logo,
  course_name: course.name,
  introduce: course.introduce,
})

answer(courseApi.bought, ({ page }, { member }) =>
  pageOf(
    purchases()
      .filter(({ buyer }) => buyer === member.id)
      .map(purchase => ({
        ...head(purchase),
        id: purchase.id,
        course_id: purchase.course.id,
        amount: yuan(purchase.paid),
        status: Number(!!isInvalid(purchase)),
        is_delete: 0,
        created_at: timeText(purchase.at),
      })),
    page,
  ),
)

const purchaseOf = (member: Member, id: number | string) =>
  purchases().find(purchase => purchase.buyer === member.id && purchase.id === Number(id)) ?? refuse('购买记录不存在')

answer(courseApi.removeBought, ({ id }, { member }) => {
  const purchase = purchaseOf(member, id)
  if (!isInvalid(purchase)) refuse('有效课程不能删除')
  purchases().splice(purchases().indexOf(purchase), 1)
  return null
})

answer(courseApi.order, ({ bought_id }, { member }) => {
  const purchase = purchaseOf(member, bought_id)
  return {
    ...head(purchase),
    real_pay: yuan(purchase.paid),
    orderno: purchase.orderno,
    pay_type: purchase.way,
    buy_type: purchase.isGift ? 2 : 1,
    created_at: timeText(purchase.at),
    pay_time: timeText(purchase.at),
  }
})
