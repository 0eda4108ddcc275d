import {
  fundraisingApi,
  type HelpRequest,
  type HelpRequestAsk,
  HelpStatus,
  type OwnHelpRequest,
} from '../../src/server/fundraising.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { userApi } from '../../src/server/user.ts'
import { answer, refuse, sharedList } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { DAY, dayText, now, timeText } from '../clock.ts'
import { stock } from '../goods.ts'
import { type Member, memberById, initialMembers } from '../members.ts'
import { yuan } from '../money.ts'
import { paidForGoods } from '../order-book.ts'
import { shopOrders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { checkCode } from '../sms.ts'
import { cashierCode } from '../vouchers/cashier.ts'

interface KeptRequest extends HelpRequest {
  by: number
}

const requests = sharedList<KeptRequest>(() =>
  initialMembers.slice(1, 4).map(({ id, nickname, avatar }, at) => ({
    id: at + 1,
    by: id,
    order_no: `QZ2026${1000 + at}`,
    status: HelpStatus.approved,
    updated_at: timeText(now() - DAY * (at + 1)),
    help_title: ['帮妈妈渡过难关', '让孩子早日站起来', '为父亲筹手术费'][at]!,
    help_desc: [
      '妈妈上个月做了心脏手术，还要住院观察。家里的积蓄已经用完，谢谢每一位伸出手的人。',
      '小宇在放学路上摔伤，两次手术后正在练习走路。他最想做的，是回操场和同学踢一场球。',
      '爸爸辛苦了一辈子，刚退休就查出胃病。医生说越早手术越好，我们想让他安心治疗。',
    ][at]!,
    total_price: [80_000, 45_000, 60_000][at]!,
    cur_price: [18_640, 31_275, 42_930][at]!,
    help_num: [128, 214, 306][at]!,
    patient_name: ['李女士', '小宇', '王先生'][at]!,
    sex: at ? 1 : 2,
    age: [58, 9, 61][at]!,
    disease: ['心脏病', '骨折', '胃病'][at]!,
    user: { avatar_url: avatar, nickname },
    medical_prove_imgs: JSON.stringify([picture(`help-${at + 1}.webp`), picture('help-paper.webp')]),
    patient_imgs: JSON.stringify([picture(`help-${at + 1}.webp`)]),
  })),
)

const helpStatuses = {
  [ReviewStatus.inReview]: HelpStatus.inReview,
  [ReviewStatus.approved]: HelpStatus.approved,
  [ReviewStatus.refused]: HelpStatus.refused,
}
const reviews = applicationList<HelpRequestAsk, KeptRequest>({
  fault: ({ form }) => !form.medical_prove_imgs.length && '请上传医疗证明后重新提交',
})

/** The request with its current status, and with the purchases that helped. */
function currentOf(request: KeptRequest): HelpRequest {
  const review = reviews.last(request)
  const given = shopOrders()
    .filter(({ help }) => help === request.id)
    .map(paidForGoods)
    .filter(Boolean)
  return {
    ...request,
    status: review ? helpStatuses[review.state] : request.status,
    audit_note: review?.reason,
    cur_price: given.reduce((sum, paid) => sum + paid, Number(request.cur_price)),
    help_num: request.help_num + given.length,
  }
}

/** What only the owner gets to see. */
const privatePart = (form?: HelpRequestAsk): Partial<OwnHelpRequest> | undefined =>
  form && {
    mobile: form.mobile,
    identity_card: form.identity_card,
    medical_prove_type: form.medical_prove_type,
    occupation: form.occupation,
    annual_income: form.annual_income,
    prove_imgs: JSON.stringify(form.prove_imgs),
  }

const requestsOf = ({ id }: Member) =>
  requests()
    .filter(({ by }) => by === id)
    .map(request => ({ ...currentOf(request), ...privatePart(reviews.last(request)?.form) }))

answer(fundraisingApi.rights, () => ({ status: 1 }))
answer(fundraisingApi.settings, () => {
  const sample = JSON.stringify([picture('help-paper.webp')])
  return {
    price: 128,
    family: 3621,
    life_photo: JSON.stringify([picture('help-2.webp')]),
    bed_according: JSON.stringify([picture('help-1.webp')]),
    medical_prove_type_1: sample,
    medical_prove_type_2: sample,
    medical_prove_type_3: sample,
    medical_prove_type_4: sample,
    medical_prove_type_5: sample,
  }
})
answer(fundraisingApi.requests, (ask, visit) => {
  const accepted = requests()
    .map(currentOf)
    .filter(({ status }) => status === HelpStatus.approved)
  if (!('id' in ask)) return { list: ask.sort === 'asc' ? accepted.toReversed() : accepted }
  const ownRequests = visit.guest ? [] : requestsOf(visit.member)
  return { list: [...ownRequests, ...accepted].filter(({ id }) => id === Number(ask.id)).slice(0, 1) }
})
answer(fundraisingApi.goods, () => ({
  list: stock.slice(0, 6).map(({ id, price, name, pictures }) => ({
    goods: { id, price: yuan(price), goodsWarehouse: { cover_pic: picture(pictures[0]!), name } },
  })),
}))
answer(fundraisingApi.checkCode, ({ mobile, sms_code }) => {
  checkCode(mobile, sms_code)
  return null
})
answer(fundraisingApi.documents, ({ disease }) => ({
  desc: [{ desc: `我的家人患了${disease}，治疗需要一大笔钱，恳请大家帮帮我们。` }],
}))
answer(fundraisingApi.ownRequests, ({ status }, { member }) => ({
  list: requestsOf(member).filter(request => status === '' || request.status === Number(status)),
}))
/** The number of an identity card contains the year of birth, and a digit that is odd for men. */
function readIdentityCard(number: string) {
  const born = Number(number.slice(6, 10))
  return born ? { age: Number(dayText().slice(0, 4)) - born, sex: Number(number.at(-2)) % 2 ? 1 : 2 } : {}
}

answer(fundraisingApi.askForHelp, (ask: HelpRequestAsk, visit) => {
  const { member } = visit
  if (!(Number(ask.total_price) > 0)) refuse('请填写筹款金额')
  if (!ask.help_title.trim()) refuse('请填写求助标题')
  const sent: KeptRequest = {
    id: requests().length + 1,
    by: member.id,
    order_no: `QZ2026${1000 + requests().length}`,
    status: HelpStatus.inReview,
    updated_at: timeText(),
    help_title: ask.help_title,
    help_desc: ask.help_desc,
    total_price: ask.total_price,
    cur_price: 0,
    help_num: 0,
    patient_name: ask.patient_name,
    ...readIdentityCard(ask.identity_card),
    disease: ask.disease,
    user: { avatar_url: member.avatar, nickname: member.nickname },
    medical_prove_imgs: JSON.stringify(ask.medical_prove_imgs),
    patient_imgs: JSON.stringify(ask.patient_imgs),
  }
  requests().unshift(sent)
  reviews.send(sent, ask)
  visit.msg = '提交成功，请等待审核'
  return null
})

answer(fundraisingApi.news, () => {
  const helpers = shopOrders()
    .filter(order => order.help && paidForGoods(order))
    .map(({ buyer }) => memberById(buyer))
  return [...helpers.slice(0, 5), ...initialMembers.slice(1, 6)].map(({ avatar, nickname }) => ({
    avatar_url: avatar,
    remark: `${nickname} 资助了一份爱心商品`,
  }))
})
answer(userApi.paymentCode, (_, { member }) => ({ qr_code: cashierCode(member) }))
