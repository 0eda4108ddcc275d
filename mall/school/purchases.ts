/*
 * Records who has which course and runs the course checkout. `submit` stores an order, `toPay`
 * gives its id and amount, and `pay` settles it; `complete` then adds one purchase for each
 * course. Courses that come with goods enter through `addGiftCourses` instead, with a link to the
 * goods order. `owns` reads the same purchases, which is how a payment opens lessons and how a
 * second sale is refused.
 */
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

/** Codes of the ways to pay. */
const PaidBy = { balance: 1, app: 2 } as const
/** A course can be bought by itself or come with goods. */
const BoughtAs = { course: 1, gift: 2 } as const

/**
 * One record for one course: an order for several courses leaves several records with the same
 * `orderno`.
 */
interface Purchase {
  id: number
  /** The member's id. */
  buyer: number
  course: KeptCourse
  /**
   * Zero for gifts and free courses, which keeps them out of `paidPurchases` and therefore out of
   * the commissions.
   */
  paid: number
  orderno: string
  paidBy: number
  /** It came with goods. */
  isGift?: boolean
  /** The order for those goods; sample purchases have none. */
  order?: KeptOrder
  /**
   * Set only on a sample purchase. For other gifts, the state of `order` decides.
   */
  isInvalid?: boolean
  time: number
}

/**
 * Returns the object from `courses` itself, which `owns` relies on when it compares by identity.
 */
export const findCourse = (id: number | string) =>
  courses.find(course => course.id === Number(id)) ?? refuse('课程不存在')

/** A purchase from before the demo was started. */
interface SamplePurchase extends Partial<Omit<Purchase, 'course'>> {
  id: number
  buyer: number
  courseId: number
  daysAgo: number
}
/**
 * The spread comes last so that a sample can replace the defaults, as the gifts do with `paid: 0`.
 * Sample 9 becomes course 1 for 199, with the number KC202600000009, one day before `openedAt`.
 */
const samplePurchase = ({ courseId, daysAgo, ...purchase }: SamplePurchase): Purchase => ({
  course: findCourse(courseId),
  paid: Number(findCourse(courseId).price),
  orderno: `KC2026${String(purchase.id).padStart(8, '0')}`,
  paidBy: PaidBy.app,
  time: openedAt - daysAgo * DAY,
  ...purchase,
})

/** All purchases, newest first. */
const purchases = sharedList(() =>
  [
    { id: 9, buyer: 7, courseId: 1, daysAgo: 1 },
    { id: 8, buyer: 6, courseId: 4, daysAgo: 2 },
    { id: 7, buyer: 5, courseId: 2, daysAgo: 3 },
    { id: 6, buyer: 4, courseId: 4, daysAgo: 3 },
    { id: 5, buyer: 3, courseId: 2, daysAgo: 4 },
    { id: 4, buyer: 2, courseId: 1, daysAgo: 5 },
    { id: 1, buyer: 1, courseId: 2, daysAgo: 6, paidBy: PaidBy.balance },
    { id: 2, buyer: 1, courseId: 4, daysAgo: 20, isGift: true, paid: 0 },
    { id: 3, buyer: 1, courseId: 6, daysAgo: 40, isGift: true, isInvalid: true, paid: 0 },
  ].map(samplePurchase),
)
// The first member's balance has paid for a course, six days ago.
addPastMovements(member => (member.id === 1 ? [[6, 'balance', -99, '购买课程', 'order']] : []))

/** A course that came with goods closes when the goods are refunded. */
const isInvalid = (purchase: Purchase) => purchase.isInvalid || (purchase.order && !paidForGoods(purchase.order))

/**
 * One valid purchase is enough, so a refunded gift doesn't hide a later purchase of the same
 * course.
 */
export const owns = (member: Member, course: KeptCourse) =>
  purchases().some(purchase => purchase.buyer === member.id && purchase.course === course && !isInvalid(purchase))

/** The course is part of an unpaid order for goods. */
export const isInUnpaidOrder = (member: Member, course: KeptCourse) =>
  everyOrder().some(
    ({ buyer, status, courses: chosen }) => buyer === member.id && !status && chosen?.includes(course.id),
  )

/** Purchases that were paid by themselves, not with goods. */
export const paidPurchases = () =>
  purchases()
    .filter(({ paid }) => paid)
    .map(purchase => ({ ...purchase, customer: memberById(purchase.buyer), created_at: timeText(purchase.time) }))

interface CourseOrder {
  id: number
  orderno: string
  /**
   * The member object, which `orderOf` compares by identity; a `Purchase` keeps the member's id
   * instead.
   */
  buyer: Member
  courses: KeptCourse[]
  /**
   * Fixed when the order is submitted. `pay` compares the offered amount with it and charges it.
   */
  total: number
}

/**
 * Orders stay here after payment and carry no paid mark; only the purchases show that. New ids
 * come from the length, so removing an order would give an id out twice.
 */
const orders: CourseOrder[] = []

/** The courses of an order with their total. Refuses those that the member can't buy. */
function orderedCourses(list: { id: number }[], member: Member) {
  const chosen = list.map(({ id }) => findCourse(id))
  if (!chosen.length) refuse('请选择课程')
  for (const course of chosen) {
    if (owns(member, course)) refuse('您已拥有该课程，可直接观看')
    if (isInUnpaidOrder(member, course)) refuse('该课程在待付款订单中，请先付款或取消订单')
    // These courses open through the member's level and are never for sale.
    if (course.sell_type === SellType.levels) refuse('该课程仅限指定会员观看')
  }
  return { courses: chosen, total: sum(chosen, ({ price }) => price) }
}

// Makes the same checks as `submit` but stores nothing. The struck-through price is one and a half
// times the real one: 199 gives 298.5.
answer(courseApi.preview, ({ list }, { member }) => {
  const { courses, total } = orderedCourses(list, member)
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
  // `orderedCourses` runs before the push, so a refused order leaves no entry behind.
  orders.push({ id, orderno, buyer: member, ...orderedCourses(list, member) })
  return { orderno }
})

/**
 * Another member's order gets the same refusal as one that doesn't exist.
 */
const orderOf = (member: Member, matches: (order: CourseOrder) => boolean) =>
  orders.find(order => order.buyer === member && matches(order)) ?? refuse('订单不存在')

// `union_id` is what `pay` expects back. An order with a total of zero asks for no payment
// password.
answer(courseApi.toPay, ({ orderno }, { member }) => {
  const { id, total } = orderOf(member, order => order.orderno === orderno)
  return {
    union_id: id,
    amount: yuan(total),
    pay_password_status: Number(total > 0),
    is_pay_password: Number(!!member.paymentPassword),
  }
})

/** Refuses to sell a course twice, since two checkouts may be open. */
function mustBeNew(order: CourseOrder) {
  if (order.courses.some(course => owns(order.buyer, course) || isInUnpaidOrder(order.buyer, course)))
    refuse('您已拥有该课程，请勿重复支付')
}

function addPurchase(purchase: Omit<Purchase, 'id'>) {
  // Takes the highest id plus one, not the length, since `removeBought` takes records out. An
  // empty list would give -Infinity, but valid purchases can't be removed. The new record goes to
  // the front to keep the newest first.
  purchases().unshift({ id: Math.max(...purchases().map(({ id }) => id)) + 1, ...purchase })
  // A new purchase may earn commissions for the buyer's referrers, so the dues are worked out
  // again.
  recalculateDues()
}

/** Opens the courses that come with a paid order for goods. */
export function addGiftCourses(order: KeptOrder, gifts: KeptCourse[], time: number) {
  // `buyer` is a member's id here, unlike in a `CourseOrder`.
  const { buyer, order_no: orderno, paidFrom } = order
  const paidBy = paidFrom ? PaidBy.balance : PaidBy.app
  // The money belongs to the goods, hence `paid: 0`. Passing `order` lets `isInvalid` close the
  // course after a refund.
  for (const course of gifts) addPurchase({ buyer, course, paid: 0, orderno, paidBy, isGift: true, order, time })
}

function complete(order: CourseOrder, paidBy: number) {
  // Checked again because a payment in the app completes after `pay` has returned, and another
  // checkout may have finished meanwhile.
  mustBeNew(order)
  const { buyer, orderno } = order
  for (const course of order.courses)
    addPurchase({ buyer: buyer.id, course, paid: Number(course.price), orderno, paidBy, time: now() })
}

answer(courseApi.pay, ({ union_id, pay_type, pay_price, transaction_password }, { member }) => {
  const order = orderOf(member, ({ id }) => id === Number(union_id))
  mustBeNew(order)
  // Compared as numbers, so '199.00' matches a total of 199.
  if (Number(pay_price) !== order.total) refuse('支付金额有误')
  if (order.total) checkPaymentPassword(member, transaction_password)
  // No purchase exists yet when this returns; the callback adds it. An order with a total of zero
  // doesn't take this branch, so it has to come with 'balance' or the next line refuses it.
  if (pay_type === 'wechat' && order.total) return startPayment(order.total, () => complete(order, PaidBy.app))
  if (pay_type !== 'balance') refuse('不支持的支付方式')
  // The money moves before the courses open, so if `move` throws, no purchase is added.
  if (order.total) move(member, 'balance', -order.total, '购买课程', 'order', order.orderno)
  complete(order, PaidBy.balance)
  return {}
})

answer(courseApi.paidPage, ({ orderno }, { member }) => {
  // Looks at the purchases, not the orders, because an order exists before it is paid.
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

// Invalid purchases stay in the list with status 1, so the member can see and remove them.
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
        created_at: timeText(purchase.time),
      })),
    page,
  ),
)

const purchaseOf = (member: Member, id: number | string) =>
  purchases().find(purchase => purchase.buyer === member.id && purchase.id === Number(id)) ?? refuse('购买记录不存在')

answer(courseApi.removeBought, ({ id }, { member }) => {
  const purchase = purchaseOf(member, id)
  // `owns` reads this list, so removing a valid purchase would take the course away from the
  // member.
  if (!isInvalid(purchase)) refuse('有效课程不能删除')
  // Changes the shared list in place; `purchaseOf` returned an object from it, so `indexOf` finds
  // its position.
  purchases().splice(purchases().indexOf(purchase), 1)
  return null
})

answer(courseApi.order, ({ bought_id }, { member }) => {
  const purchase = purchaseOf(member, bought_id)
  // Both times are the same because a purchase is recorded only on payment. The submit time isn't
  // kept as a field.
  return {
    ...head(purchase),
    real_pay: yuan(purchase.paid),
    orderno: purchase.orderno,
    pay_type: purchase.paidBy,
    buy_type: purchase.isGift ? BoughtAs.gift : BoughtAs.course,
    created_at: timeText(purchase.time),
    pay_time: timeText(purchase.time),
  }
})
