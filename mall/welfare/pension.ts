import { type NodeRecord, NodeStatus, pensionApi, type PensionApplication } from '../../src/server/pension.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { answer, refuse, pageWithoutCount } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { DAY, dayText, startOfWeek, now, timeOf, timeText } from '../clock.ts'
import { type Member, members } from '../members.ts'
import { sum, total, yuan } from '../money.ts'
import { isReceived, paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { payDues } from '../programmes.ts'

/** Received goods of this price bring a node, and some credit for medical care. */
const PRICE_PER_NODE = 100
const CREDIT_PER_NODE = 50
/** A node becomes valid when its goods can't be returned any more. */
const WAITING_TIME = 14 * DAY
/** How long a node is valid. */
const LIFETIME = 365 * DAY
/** Paid for each valid node on Mondays, in yuan. */
const DIVIDEND = 0.5

const applications = applicationList<PensionApplication>({
  fault({ form: { id_card, birthday } }) {
    const born = birthday.split('-').map(part => part.padStart(2, '0'))
    return String(id_card).slice(6, 14) !== born.join('') && '出生日期与身份证号不一致'
  },
})

/** The newest first. */
function nodesOf(member: Member) {
  const bought = shopOrders()
    .filter(order => order.buyer === member.id && isReceived(order))
    .map(order => {
      const receivedAt = timeOf(order.confirm_at)
      return {
        id: order.id,
        desc: '购物获得',
        receivedAt,
        validFrom: receivedAt + WAITING_TIME,
        count: Math.floor(paidForGoods(order) / PRICE_PER_NODE),
      }
    })
  const granted = applications
    .all()
    .filter(({ by, state }) => by === member && state === ReviewStatus.approved)
    .map(({ id, at }) => ({ id: -id, desc: '申请分红节点', receivedAt: at, validFrom: at, count: 1 }))
  return [...granted, ...bought]
    .filter(({ count }) => count > 0)
    .toSorted((one, other) => other.receivedAt - one.receivedAt)
}
type Node = ReturnType<typeof nodesOf>[number]

const isValid = ({ validFrom }: Node, at = now()) => at >= validFrom && at < validFrom + LIFETIME
const isWaiting = ({ validFrom }: Node) => now() < validFrom
const countOf = (nodes: Node[]) => sum(nodes, ({ count }) => count)

/** One for each Monday with valid nodes, the newest first. */
function dividendsOf(member: Member) {
  const nodes = nodesOf(member)
  const dividends: { at: number; amount: number }[] = []
  for (let at = startOfWeek(); nodes.some(({ validFrom }) => validFrom <= at); at -= 7 * DAY) {
    const amount = countOf(nodes.filter(node => isValid(node, at))) * DIVIDEND
    if (amount) dividends.push({ at, amount })
  }
  return dividends
}
payDues({
  title: '养老节点分红',
  kind: 'pension',
  dues: () =>
    members.flatMap(member => dividendsOf(member).map(({ at, amount }) => ({ to: member.id, key: at, at, amount }))),
})

const recordOf = (node: Node): NodeRecord => ({
  desc: node.desc,
  created_at: timeText(node.receivedAt),
  expire_date: dayText(isWaiting(node) ? node.validFrom : node.validFrom + LIFETIME),
  status: isWaiting(node) ? NodeStatus.pending : NodeStatus.valid,
})

answer(pensionApi.info, (_, { member }) => {
  const nodes = nodesOf(member)
  return {
    info: {
      valid_node: countOf(nodes.filter(node => isValid(node))),
      wait_node: countOf(nodes.filter(isWaiting)),
      bonus_price: total(dividendsOf(member), ({ amount }) => amount),
      is_apply: applications.last(member) ? 1 : 0,
    },
  }
})
answer(pensionApi.log, ({ page, limit }, { member }) =>
  pageWithoutCount(
    nodesOf(member).map(node => ({ ...recordOf(node), node: node.count })),
    page,
    limit,
  ),
)
answer(pensionApi.dividends, ({ page, limit }, { member }) =>
  pageWithoutCount(
    dividendsOf(member).map(({ at, amount }) => ({
      desc: '节点分红',
      created_at: timeText(at),
      status: NodeStatus.valid,
      money: yuan(amount),
    })),
    page,
    limit,
  ),
)
answer(pensionApi.medicalSecurity, ({ page, limit }, { member }) => {
  const nodes = nodesOf(member).filter(({ id }) => id > 0)
  return {
    ...pageWithoutCount(
      nodes.map(node => ({ ...recordOf(node), score: node.count * CREDIT_PER_NODE })),
      page,
      limit,
    ),
    info: {
      total_amount: countOf(nodes) * CREDIT_PER_NODE,
      valid_amount: countOf(nodes.filter(node => isValid(node))) * CREDIT_PER_NODE,
    },
  }
})

answer(pensionApi.application, (_, { member }) => {
  const last = applications.last(member)
  return last && { ...last.form, status: last.state, reason: last.reason, created_at: timeText(last.at) }
})
answer(pensionApi.apply, (application, { member }) => {
  if (Number.isNaN(Date.parse(application.birthday))) refuse('出生日期有误')
  const last = applications.last(member)
  if (last && last.state !== ReviewStatus.refused)
    refuse(last.state === ReviewStatus.approved ? '您的申请已通过' : '您的申请正在审核中')
  applications.send(member, application)
  return null
})
