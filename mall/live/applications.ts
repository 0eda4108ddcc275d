import { anchorApi, AnchorAuditStatus, AnchorCondition } from '../../src/server/live.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { answer, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { now } from '../clock.ts'
import { findGoods, goodsCard } from '../goods.ts'
import type { Member } from '../members.ts'
import { isPaid } from '../order-book.ts'
import { orders } from '../orders.ts'
import { checkCode } from '../sms.ts'
import { anchorOf } from './lives.ts'

/** Paid orders needed to become an anchor. */
const ORDERS_NEEDED = 3

/** Ids of products that are offered on the way there. */
const SUGGESTED_GOODS = [1, 12, 58]

const paidOrders = (member: Member) => orders(member).filter(isPaid).length
const applications = applicationList<null>({
  fault: ({ by }) => paidOrders(by) < ORDERS_NEEDED && `购买满 ${ORDERS_NEEDED} 笔订单后即可成为主播`,
  accept({ by }) {
    const anchor = anchorOf(by)
    const { name, head } = anchor
    Object.assign(anchor, { isAnchor: true, since: now(), name: name || by.nickname, head: head || by.avatar })
  },
})

const auditStatusOf = (state: ReviewStatus) =>
  state === ReviewStatus.refused ? AnchorAuditStatus.refused : AnchorAuditStatus.inReview

answer(anchorApi.application, (_, { member }) => {
  const { isAnchor } = anchorOf(member)
  const last = applications.last(member)
  return {
    is_anchor: isAnchor ? 1 : 0,
    join_type: AnchorCondition.orders,
    audit_status: last ? auditStatusOf(last.state) : null,
    remark: last ? last.reason || '资料已提交，请耐心等待审核' : '',
    introduce: '<p>成为主播，把你用过的好东西讲给更多人听：每卖出一件，得到一成佣金。</p>',
    is_can_apply: paidOrders(member) >= ORDERS_NEEDED ? 1 : 0,
    consum: '0',
    order_num: ORDERS_NEEDED,
    goods_list: SUGGESTED_GOODS.map(id => {
      const { cover_pic, name, original_price, sales } = goodsCard(findGoods(id))
      return { id, cover_pic, name, original_price: String(original_price), virtual_sales: Number(sales) }
    }),
  }
})

answer(anchorApi.certify, ({ mobile, verify_code }, visit) => {
  const { member } = visit
  if (anchorOf(member).isAnchor || applications.last(member)?.state === ReviewStatus.inReview) refuse('请勿重复提交')
  checkCode(mobile, verify_code)
  applications.send(member, null)
  visit.msg = '提交成功，请等待审核'
  return null
})
