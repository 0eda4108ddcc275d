import { friend } from '../../src/server/friend.ts'
import {
  type HelpRequest,
  type HelpRequestAsk,
  loveDonation,
  type NodeEntry,
  paymentCode,
  type SentPensionApplication,
} from '../../src/server/love-donation.ts'
import { answer, pageOf, perMember, refuse, together } from '../answer.ts'
import { DAY, now, timeText } from '../clock.ts'
import { stock } from '../goods.ts'
import { type Member, members, regulars } from '../members.ts'
import { allOrders } from '../orders.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qr.ts'
import { checkCode } from '../sms.ts'

const day = (from: string, years: number) => `${Number(from.slice(0, 4)) + years}${from.slice(4, 10)}`

/** Every 100 yuan that a member has received goods for are a node; half of it is credit for medical care. */
const entriesOf = (member: Member): NodeEntry[] =>
  allOrders()
    .filter(({ buyer, status }) => buyer === member.id && (status === 3 || status === 8))
    .map(({ id, confirm_at, created_at, total_pay_price }) => {
      const at = confirm_at || created_at
      const worth = Math.floor(Number(total_pay_price) / 100)
      return {
        id,
        desc: '购物获得',
        created_at: at,
        expire_date: day(at, 1),
        status: 0,
        node: worth,
        score: worth * 50,
      }
    })
    .filter(({ node }) => node > 0)

const applications = perMember<{ sent?: SentPensionApplication }>(() => ({}))

answer(loveDonation.info, (_, { member }) => ({
  info: {
    valid_node: 0,
    wait_node: entriesOf(member).reduce((sum, { node }) => sum + Number(node), 0),
    bonus_price: '0.00',
    is_apply: applications(member).sent ? 1 : 0,
  },
}))
answer(loveDonation.logList, ({ page, limit }, { member }) => pageOf(entriesOf(member), page, limit))
answer(loveDonation.priceList, ({ page, limit }) => pageOf([], page, limit))
answer(loveDonation.medicalSecurity, ({ page, limit }, { member }) => {
  const all = entriesOf(member).map(entry => ({ ...entry, node: undefined }))
  const total_amount = all.reduce((sum, { score }) => sum + Number(score), 0)
  return { ...pageOf(all, page, limit), info: { total_amount, valid_amount: 0 } }
})
answer(loveDonation.myApply, (_, { member }) => applications(member).sent)
answer(loveDonation.addApply, (application, { member }) => {
  if (Number.isNaN(Date.parse(application.birthday))) refuse('出生日期有误')
  applications(member).sent = { ...application, status: 0, created_at: timeText() }
  return null
})

interface KeptRequest extends HelpRequest {
  by: number
}

const requests = together<KeptRequest>(() =>
  regulars.slice(1, 4).map(({ id, nickname, avatar }, at) => ({
    id: at + 1,
    by: id,
    order_no: `QZ2026${1000 + at}`,
    status: 1,
    updated_at: timeText(now() - DAY * (at + 1)),
    help_title: ['帮妈妈渡过难关', '让孩子早日站起来', '为父亲筹手术费'][at]!,
    help_desc: '家人突然病倒，治疗费用超出了我们的能力，感谢每一份帮助。',
    total_price: 50_000,
    cur_price: 12_000 * (at + 1),
    help_num: 36 * (at + 1),
    patient_name: ['李女士', '小宇', '王先生'][at]!,
    sex: at ? 1 : 2,
    age: [58, 9, 61][at]!,
    disease: ['心脏病', '骨折', '胃病'][at]!,
    user: { avatar_url: avatar, nickname },
    medical_prove_imgs: JSON.stringify([picture(`banner-${at + 1}.webp`)]),
    patient_imgs: JSON.stringify([picture(`store-${at + 1}.webp`)]),
  })),
)

answer(loveDonation.check, () => ({ status: 1 }))
answer(loveDonation.setting, () => {
  const sample = JSON.stringify([picture('store-5.webp')])
  return {
    price: 128,
    family: 3621,
    life_photo: sample,
    bed_according: sample,
    medical_prove_type_1: sample,
    medical_prove_type_2: sample,
    medical_prove_type_3: sample,
    medical_prove_type_4: sample,
    medical_prove_type_5: sample,
  }
})
answer(loveDonation.fundraising, (ask, visit) => {
  if ('id' in ask) {
    const isMine = ({ by }: KeptRequest) => !visit.guest && by === visit.member.id
    return { list: requests().filter(one => one.id === Number(ask.id) && (one.status === 1 || isMine(one))) }
  }
  const shown = requests().filter(({ status }) => status === 1)
  return { list: ask.sort === 'asc' ? shown.toReversed() : shown }
})
answer(loveDonation.goods, () => ({
  list: stock.slice(0, 6).map(({ id, price, name, pictures }) => ({
    goods: { id, price: price.toFixed(2), goodsWarehouse: { cover_pic: picture(pictures[0]!), name } },
  })),
}))
answer(loveDonation.checkCode, ({ mobile, sms_code }) => {
  checkCode(mobile, sms_code)
  return null
})
answer(loveDonation.documents, ({ disease }) => ({
  desc: [{ desc: `我的家人患了${disease}，治疗需要一大笔钱，恳请大家帮帮我们。` }],
}))
answer(
  loveDonation.myFundraising,
  ({ status }, { member }) => ({
    list: requests().filter(one => one.by === member.id && (!status || one.status === Number(status))),
  }),
  'GET',
)
answer(
  loveDonation.setFundraising,
  (ask: HelpRequestAsk, visit) => {
    const { member } = visit
    if (!(Number(ask.total_price) > 0)) refuse('请填写筹款金额')
    requests().unshift({
      id: requests().length + 1,
      by: member.id,
      order_no: `QZ2026${1000 + requests().length}`,
      status: 0,
      updated_at: timeText(),
      help_title: ask.help_title,
      help_desc: ask.help_desc,
      total_price: ask.total_price,
      cur_price: 0,
      help_num: 0,
      patient_name: ask.patient_name,
      disease: ask.disease,
      user: { avatar_url: member.avatar, nickname: member.nickname },
      medical_prove_imgs: JSON.stringify(ask.medical_prove_imgs),
      patient_imgs: JSON.stringify(ask.patient_imgs),
    })
    visit.msg = '提交成功，请等待审核'
    return null
  },
  'POST',
)

answer(friend.friend_broadcast, () =>
  members
    .slice(1, 6)
    .map(({ avatar, nickname }) => ({ avatar_url: avatar, remark: `${nickname} 刚刚资助了一份爱心商品` })),
)
answer(paymentCode, (_, { member }) => ({ qr_code: qrCode(`/protect/cashier/payment?id=${member.id}`) }))
