import { randomUUID } from 'node:crypto'
import { storeApi, type StoreApplication, type StoreCategory, StoreStatus } from '../../src/server/store.ts'
import { answer, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { DAY, dayText, now } from '../clock.ts'
import { storeCategories, stores } from '../data/stores.ts'
import { addUnlistedGoods } from '../goods.ts'
import type { Member } from '../members.ts'
import { isPaid } from '../order-book.ts'
import { orders } from '../orders.ts'
import { openCounter } from './store-counter.ts'
import { openStore, storeGoods } from './stores.ts'

/** A product that opens a store for some days. */
const entryProduct = (id: number, name: string, days: number, price: number, picture: string) => ({
  id,
  name,
  subtitle: `门店开通 ${days} 天，到期前可以续买`,
  category: 55,
  price,
  marketPrice: price * 2,
  sales: 60 + (id % 7) * 31,
  stock: 999,
  unit: '份',
  brand: '',
  pictures: [picture],
  attributes: [],
  detail: [`付款后即可提交入驻资料，审核通过即开通门店 ${days} 天。`, '含门店主页、商品管理、到店核销和附近推荐。'],
  tags: [],
})

const YEAR_CARD = 9101
const QUARTER_CARD = 9102
/** The days that a store is open for one piece of each product. */
const openDays: Record<number, number | undefined> = { [YEAR_CARD]: 365, [QUARTER_CARD]: 90 }
const entryProducts = addUnlistedGoods([
  entryProduct(YEAR_CARD, '门店入驻年卡 365 天', 365, 299, 'join-year.webp'),
  entryProduct(QUARTER_CARD, '门店入驻季卡 90 天', 90, 99, 'join-quarter.webp'),
])

/** The days that a member has bought. */
const daysOf = (member: Member) =>
  orders(member)
    .filter(isPaid)
    .flatMap(({ detail }) => detail ?? [])
    .reduce((days, { goods_id, num }) => days + (openDays[goods_id] ?? 0) * Number(num), 0)

interface ApplicationForm extends StoreApplication {
  /** The password for the back office after approval. */
  password: string
}

const applications = applicationList<ApplicationForm>({
  fault({ form }) {
    const name = form.name.trim()
    return stores.some(store => store.name === name) && `门店名称“${name}”已被使用`
  },
  accept({ by, form: { name, c_id, address, mobile } }) {
    openCounter(openStore({ name: name.trim(), clerks: [by.id], category: Number(c_id), address, mobile }))
  },
})

function reviewOf(member: Member) {
  const last = applications.last(member)
  if (!last) return { status: StoreStatus.neverApplied }
  if (!last.state) return { status: StoreStatus.inReview }
  if (last.reason) return { status: StoreStatus.refused, callback: last.reason }
  const account = { url: 'https://store.orvane.example/admin', username: member.mobile, password: last.form.password }
  return { status: StoreStatus.approved, ...account }
}

answer(storeApi.reviewState, (_, { member }) => reviewOf(member))

answer(storeApi.joinState, (_, { member }) => {
  const state = reviewOf(member)
  const days = daysOf(member)
  const last = applications.last(member)
  if (state.status !== StoreStatus.approved || !last) return { ...state, join_status: days ? 1 : 0 }
  const end = last.at + days * DAY
  return {
    ...state,
    status: end < now() ? StoreStatus.expired : StoreStatus.approved,
    join_status: 1,
    validity_end: dayText(end),
  }
})

const agreement = (lines: string[]) => lines.map(line => `<p>${line}</p>`).join('')

answer(storeApi.joinTerms, (_, { member }) => ({
  data: {
    is_buy: 1,
    status: daysOf(member) ? 1 : 0,
    list: entryProducts.map(storeGoods),
    register_agree: agreement([
      '一、入驻商家应当依法取得经营所需的证照，并保证所提交的资料真实有效。',
      '二、商家自行定价、备货和配送，并对所售商品的质量负责。',
      '三、入驻期限自审核通过之日起计算，到期后门店停止展示，续买后恢复。',
    ]),
    enter_agree: agreement([
      '一、您提交的资料仅用于审核入驻资格，审核结束后按法律要求的期限保存。',
      '二、门店名称不得与已入驻的门店重复，不得使用他人的商标。',
      '三、审核一般在资料提交后 1-3 天内完成，结果可以在“成为商家”中查看。',
    ]),
    upload_license: 1,
    upload_idcard: 1,
  },
}))

answer(storeApi.apply, (form, visit) => {
  const { member } = visit
  const { status } = reviewOf(member)
  if (status === StoreStatus.inReview) refuse('您的申请正在审核中')
  if (status === StoreStatus.approved) refuse('您已开通门店')
  if (!daysOf(member)) refuse('请先购买入驻商品')
  const { manage, mobile, name, c_id, license_img, id_card_front_img, id_card_back_img } = form
  if (![manage, name, license_img, id_card_front_img, id_card_back_img].every(Boolean)) refuse('资料不完整')
  if (!/^1\d{10}$/.test(mobile)) refuse('手机号不正确')
  if (!storeCategories.some(({ id }) => id === Number(c_id))) refuse('门店分类不存在')
  applications.send(member, { ...form, password: randomUUID().slice(0, 8) })
  visit.msg = '提交成功'
  return null
})

/** The categories below `parent`, with their subcategories. */
const tree = (parent = 0): StoreCategory[] | undefined => {
  const below = storeCategories.filter(({ id }) => Math.floor(id / 10) === parent)
  return below.length ? below.map(category => ({ ...category, children: tree(category.id) })) : undefined
}

answer(storeApi.allCategories, () => tree() ?? [])
