/*
 * Takes a member from an application to an open shop, and then serves the shop's desk: login,
 * today's figures, password and settings. `applications` holds what was sent in; accepting it adds
 * a merchant to `merchants` and copies the form into `papers`. From then on the handlers read the
 * merchant for name, logo and opening state, and `papers` for the rest. A shop belongs to its
 * first clerk, which is how the handlers for members find it.
 */
import { deskApi, merchantApi, type MerchantForm, type MerchantRecord } from '../../src/server/merchant.ts'
import { ReviewStatus } from '../../src/server/review-status.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { applicationList } from '../applications.ts'
import { dayText } from '../clock.ts'
import { categories } from '../data/catalogue.ts'
import { regionName } from '../district.ts'
import { movements } from '../ledger.ts'
import { type Member, memberById } from '../members.ts'
import { closeOtherDesks, type Merchant, merchants, openDesk } from '../merchants.ts'
import { total } from '../money.ts'
import { isPaid } from '../order-book.ts'
import { soldBy } from '../orders.ts'
import { picture } from '../pictures.ts'

interface Papers extends MerchantForm {
  /** The picture behind the shop's name. */
  background: string
  /** The password hasn't been changed since the mall assigned it. */
  isFresh: boolean
}

/** A merchant's application and settings. */
export const papers = perMember<Papers, Merchant>(({ id, name, clerks }) => {
  // The first clerk is the owner, so a merchant needs at least one, with the id of an existing
  // member.
  const { nickname, mobile } = memberById(clerks[0]!)
  // These are starting values: shop 3 gets the service number 0571-88001003. Other functions
  // change the object in place, so they rely on getting the same one for a merchant each time.
  return {
    realname: nickname,
    mobile,
    wechat: `shop_${id}`,
    username: mobile,
    password: '123456',
    name,
    mch_common_cat_id: categories[(id * 2) % categories.length]!.id,
    // Zhejiang, Hangzhou, Xihu.
    province_id: 330000,
    city_id: 330100,
    district_id: 330106,
    address: '文三路 100 号 1 幢 8 层',
    service_mobile: `0571-8800${1000 + id}`,
    license_img: picture('card.webp'),
    background: picture(id === 3 ? 'banner-3.webp' : 'banner-1.webp'),
    isFresh: true,
  }
})

const SHORTEST_PASSWORD = 6

/** The shop that a member has opened: they are its first clerk. */
const ownedBy = ({ id }: Member) => merchants.find(({ clerks }) => clerks[0] === id)

/**
 * `id` depends on the caller: `merchantApi.application` passes the member's, `deskApi.shop` the
 * shop's. Form values may be text, hence the conversions. Regions without a name are left out of
 * `address_str`.
 */
const recordOf = (id: number, form: MerchantForm): MerchantRecord => ({
  id,
  realname: form.realname,
  mobile: form.mobile,
  wechat: form.wechat,
  service_mobile: form.service_mobile,
  // The password is never sent. Saving the settings doesn't change it.
  mchUser: { username: form.username, password: '********' },
  mch_common_cat_id: Number(form.mch_common_cat_id),
  store: {
    id,
    name: form.name,
    province_id: Number(form.province_id),
    city_id: Number(form.city_id),
    district_id: Number(form.district_id),
    address_str: [form.province_id, form.city_id, form.district_id].map(regionName).filter(Boolean).join(' '),
    address: form.address,
    license_img: form.license_img,
  },
})

/** `own`: the shop that the form belongs to, if it is open already. */
function check(form: MerchantForm, own?: Merchant) {
  const { realname, mobile, name, username, address, mch_common_cat_id } = form
  // The name is trimmed first, so one made of spaces counts as missing.
  if (![realname, name.trim(), username, address].every(Boolean)) refuse('资料不完整')
  // A 1 and ten more digits, with nothing around them.
  if (!/^1\d{10}$/.test(mobile)) refuse('联系电话不正确')
  if (!categories.some(({ id }) => id === Number(mch_common_cat_id))) refuse('请选择店铺类型')
  // Without leaving out `own`, a shop that saves its settings would find its own username taken.
  const others = merchants.filter(merchant => merchant !== own)
  if (others.some(merchant => papers(merchant).username === username)) refuse('用户名已被使用')
}

answer(merchantApi.categories, () => categories.map(({ id, name }) => ({ id, name })))

answer(merchantApi.settings, () => ({
  setting: {
    is_goods_audit: 1,
    is_service: 1,
    desc: [
      '一、商家应当具备合法有效的经营资质，并对所提交资料的真实性负责。',
      '二、商家自行定价、备货和发货，付款后 48 小时内须将商品交付快递。',
      '三、买家申请售后的，商家应当在 48 小时内处理，不得无故拒绝。',
      '四、货款在买家确认收货后结算，可以随时申请提现。',
    ].join('\n'),
  },
}))

/** Accepted applications become merchants. */
const applications = applicationList<MerchantForm>({
  // Gives the reason against an application, or `false` when the name is free. Names are compared
  // trimmed because `accept` stores them that way.
  fault({ form }) {
    const name = form.name.trim()
    return merchants.some(merchant => merchant.name === name) && `店铺名称“${name}”已被使用。`
  },
  accept({ by, form }) {
    // The new id is one above the highest: 1, 2 and 5 give 6. This needs at least one merchant,
    // since the maximum of nothing is -Infinity.
    const opened = {
      id: Math.max(...merchants.map(({ id }) => id)) + 1,
      name: form.name.trim(),
      clerks: [by.id],
      brands: [],
      isOpen: true,
      logo: by.avatar,
    }
    merchants.push(opened)
    // New merchants have no sales.
    movements(opened).length = 0
    // `papers` first fills in the starting values from the owner, then the form overwrites them.
    // What the form lacks, such as `isFresh`, keeps its starting value.
    Object.assign(papers(opened), form)
  },
})

function statusOf(member: Member) {
  const application = applications.last(member)
  const shop = ownedBy(member)
  // An open shop outranks any application, so owners from the start count as approved without ever
  // having applied. A member with neither gets `undefined`, which the status answer turns into an
  // empty object.
  if (!shop)
    return application && { id: member.id, review_status: application.state, review_remark: application.reason }
  const { username, password, isFresh } = papers(shop)
  const mchUser = {
    admin_login_url: 'https://merchant.orvane.example/admin',
    username,
    password: isFresh ? password : '',
  }
  return { id: shop.id, review_status: ReviewStatus.approved, mchUser }
}

answer(merchantApi.status, (_, { member }) => ({ mch: statusOf(member) ?? {} }))

answer(merchantApi.application, (_, { member }) => {
  const shop = ownedBy(member)
  // The shop's papers come first because its settings may have changed since the application.
  const form = shop ? papers(shop) : applications.last(member)?.form
  return recordOf(member.id, form ?? refuse('您还没有提交过入驻申请'))
})

answer(merchantApi.apply, (form, visit) => {
  const { member } = visit
  // Stops owners of a shop only. Members whose application is pending or was turned down may send
  // another.
  if (statusOf(member)?.review_status === ReviewStatus.approved) refuse('您已是入驻商家')
  check(form)
  if (form.password.length < SHORTEST_PASSWORD) refuse(`密码至少${SHORTEST_PASSWORD}位`)
  if (!form.license_img) refuse('请上传营业执照')
  // A pending application is replaced, so that a member gets one shop.
  const sent = applications.last(member)
  // A pending application keeps its place and state and only gets the new form. In any other case
  // a new one is sent.
  if (sent?.state === ReviewStatus.inReview) sent.form = form
  else applications.send(member, form)
  visit.msg = '提交成功'
  return null
})

answer(merchantApi.login, ({ username, password }) => {
  if (!username) refuse('请输入账号')
  const shop = merchants.find(merchant => {
    const login = papers(merchant)
    return login.username === username && login.password === password
  })
  // An unknown username and a wrong password get the same answer.
  return shop ? { token: openDesk(shop), mch: { id: shop.id } } : refuse('账号或密码错误')
})

/** The visitors of a shop today. Each of its brands has brought some before the demo mall started. */
export const visitors = perMember<{ today: number }, Merchant>(({ brands }) => ({ today: brands.length * 43 }))

answer(deskApi.figures, (_, { merchant }) => {
  // Only paid orders count, by the day of payment: an order placed yesterday and paid today is
  // included.
  const today = soldBy(merchant).filter(order => isPaid(order) && order.pay_at.startsWith(dayText()))
  // Sums the quantities, not the lines: lines of 2 and 3 give 5. Orders without details add
  // nothing, and a day without orders gives 0.
  const pieces = today.flatMap(({ detail }) => detail ?? []).reduce((sum, { num }) => sum + Number(num), 0)
  return {
    detail: {
      day_order_pay_price_count: total(today, order => order.total_pay_price),
      visit_count: visitors(merchant).today,
      order_goods_count: today.length,
      order_pay_count: pieces,
    },
  }
})

answer(deskApi.updatePassword, ({ password, confirm_password }, { merchant, headers }) => {
  if (password.length < SHORTEST_PASSWORD) refuse(`密码至少${SHORTEST_PASSWORD}位`)
  if (password !== confirm_password) refuse('两次输入的密码不一致')
  // With `isFresh` off, `statusOf` sends an empty password from now on. The desk's own token is
  // passed along so that it can be told apart from the others.
  Object.assign(papers(merchant), { password, isFresh: false })
  closeOtherDesks(merchant, headers['mch-access-token'])
  return null
})

answer(deskApi.shop, (_, { merchant }) => {
  const { background } = papers(merchant)
  // The merchant's name replaces the one in the papers, which is kept as it was typed, possibly
  // with spaces around it.
  const record = recordOf(merchant.id, { ...papers(merchant), name: merchant.name })
  return {
    ...record,
    status: merchant.isOpen ? 1 : 0,
    store: { ...record.store, cover_url: merchant.logo, pic_url: [{ pic_url: background }] },
  }
})

answer(deskApi.saveShop, (form, { merchant }) => {
  // All checks come before the first change, so a refused form leaves the shop as it was.
  check(form, merchant)
  const name = form.name.trim()
  if (merchants.some(other => other !== merchant && other.name === name)) refuse('店铺名称已被使用')
  // The password is taken out because `recordOf` sends only asterisks, which would otherwise
  // overwrite the real one. The id must not change either, and status, logo and background are
  // stored under other names below.
  const { status, logo, bg_pic_url, id: _, password: __, ...rest } = form
  Object.assign(papers(merchant), rest, { background: bg_pic_url[0]?.pic_url ?? '' })
  // Only status 1 opens the shop; any other value closes it.
  Object.assign(merchant, { name, logo, isOpen: Number(status) === 1 })
  return null
})
