import { createHash } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { couponWallet, takeCoupon } from '../../mall/coupons'
import { respond } from '../../mall/http'
import { addMember, findMember } from '../../mall/members'
import { orders, setStatus } from '../../mall/orders'
import { readSms } from '../../mall/sms'
import { assetsLink } from '../../src/areas/account/centre/assets-link'
import { checkEdition } from '../../src/server/app-update'
import { couponApi } from '../../src/server/coupon'
import { identityApi } from '../../src/server/identity'
import { mallApi } from '../../src/server/mall'
import { OrderStatus } from '../../src/server/order'
import { userApi } from '../../src/server/user'
import { saveSetting } from '../../src/server/user-setting'
import { session } from '../../src/session/session'
import { saveFile } from '../../src/shell/download'
import { back, push } from '../../src/shell/stack'
import { loses, open, until } from '../phone'

vi.mock('../../src/shell/download', async original => ({
  ...(await original<typeof import('../../src/shell/download')>()),
  saveFile: vi.fn(),
}))

it("logs in at the user centre, then sees the member's own figures, and later changes of them", async () => {
  const phone = await open('pages/user/index', { as: false })
  await phone.tap('点击登录/注册')
  expect(phone.asked(userApi.info)).toEqual([])
  await phone.tap('密码登录')
  await phone.type('请输入您的手机号', '13800000003')
  await phone.type('请输入账号密码', '123456')
  await phone.tap('阅读并同意')
  await phone.tap('登录')
  await phone.sees('许知夏')
  await phone.sees(/200\.00 余额/)
  await phone.sees(/1 待付款/)
  const unpaid = orders(findMember('13800000003')!).find(({ status }) => status === OrderStatus.unpaid)!
  await push('pages/order/list')
  setStatus(unpaid, OrderStatus.cancelled)
  back()
  await phone.misses('1 待付款')
  await phone.sees('待付款')
})

it('scrolls to the end of the page, then the last menu is open', async () => {
  const phone = await open('pages/user/index')
  await phone.sees('领券中心')
  expect(phone.text()).not.toContain('短视频')
  await phone.tap('展开我的工具')
  await phone.sees('关于我们')
  phone.top.querySelector('.scroller')!.dispatchEvent(new Event('scroll'))
  await phone.sees('短视频')
})

it('taps links of the bars: a web address of the client opens its page, a missing page is said to be missing', async () => {
  const bars = {
    is_assets_bar_status: 1,
    assets_bar: [{ name: '旧页面', value: 1, link_url: '/pages/no/such' }],
    is_order_bar_status: 1,
    order_bar: [{ name: '待付款', icon_url: '', link_url: `${location.origin}/#/pages/order/list` }],
  }
  answer(mallApi.userCentre, () => ({ config: { user_center: bars } }))
  const phone = await open('pages/user/index')
  await phone.tap('旧页面')
  await phone.sees('暂未开放')
  await phone.tap('待付款')
  await until(() => expect(phone.address()).toBe('/pages/order/list'))
})

const points = '/pages/user/score/details'
it.each([
  ['/a/b?code=&x=1', 'gold', '/a/b?code=gold&x=1'],
  ['/a/b', 'gold', '/a/b?code=gold'],
  ['/a/b?x=1', 'gold', '/a/b?x=1&code=gold'],
  [`${points}?home_type=currency&code=`, 'gold', `${points}?home_type=currency&code=gold`],
  [points, 'gold', '/pages/user/score/detail'],
  [points, undefined, '/pages/user/score/detail'],
  [`${points}?home_type=score&code=`, undefined, `${points}?home_type=score&code=`],
])('the asset link %s with the currency %s opens %s', (link_url, code, link) => {
  expect(assetsLink({ name: '', value: 1, link_url, is_customize_currency: code ? 1 : 0, code })).toBe(link)
})

it('switches reminders, then closes the account after one confirmation', async () => {
  const phone = await open('pages/user/setting', { as: '13800000004' })
  const reminders = await phone.find('消息提醒设置')
  await until(() => expect(reminders.getAttribute('aria-checked')).toBe('true'))
  await phone.tap('消息提醒设置')
  await phone.sees('修改成功')
  expect(phone.asked(saveSetting)).toEqual([{ setting_key: 'wechat_notice', data: { is_open: 0 } }])

  await phone.tap('注销账号')
  await phone.sees('确定注销账号吗？')
  await phone.tap('取消')
  expect(phone.asked(identityApi.closeAccount)).toEqual([])
  await phone.tap('注销账号')
  await phone.tap('确定')
  await phone.sees('收货后才能注销')
  for (const one of orders(findMember('13800000004')!)) setStatus(one, OrderStatus.done)
  await phone.tap('注销账号')
  await phone.tap('确定')
  await phone.sees('注销成功')
  await until(() => expect(phone.address()).toBe('/pages/index/index'))
  expect([session.token.get(), session.userInfo.get()]).toEqual([undefined, undefined])
  expect(findMember('13800000004')).toBeUndefined()

  const friend = await open('pages/user/balance/transferMoney?modal_type=get_user', { as: '13800000005' })
  await friend.type('转送会员', '4')
  await friend.tap('搜索')
  await friend.sees('会员不存在')
})

it('saves a loaded profile, then the new avatar is everywhere', async () => {
  const phone = await open('pages/user/index', { as: '13800000005' })
  await phone.sees('苏木')
  phone.offline = true
  await phone.tap('个人资料')
  await phone.sees('网络不给力，请稍后再试~')
  expect(phone.text()).not.toContain('确认修改')
  phone.offline = false
  await phone.tap('点击重试')
  for (const [name, words] of [
    ['苏 木', '您输入的姓名格式有误'],
    ['苏', '字数限制2~15'],
    ['苏'.repeat(16), '字数限制2~15'],
  ] as const) {
    await phone.type('姓名:', name)
    await phone.tap('确认修改')
    await phone.sees(words)
  }
  expect(phone.asked(userApi.update)).toEqual([])
  await phone.type('姓名:', '苏小木')
  await phone.tap('更换头像')
  const field = await phone.element('input[type=file]')
  await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
  await until(() => expect(phone.top.querySelector('img.face')!.getAttribute('src')).toContain('upload'))
  await phone.tap('确认修改')
  await phone.sees('保存成功')
  await phone.sees('我的订单')
  await phone.sees('苏小木')
  expect(phone.top.querySelector('.face img')!.getAttribute('src')).toContain('upload')
  expect(phone.asked(userApi.update)).toMatchObject([{ birthday: '1995-06-18', nickname: '苏小木' }])
})

it('saves a profile whose name came with an emoji', async () => {
  const member = addMember('13900000041')
  member.nickname = '小满🌸'
  const phone = await open('pages/user/info', { as: member.mobile })
  await phone.tap('确认修改')
  await phone.sees('保存成功')
})

it('gives a coupon to a member, who then has it', async () => {
  const [giver, receiver] = [findMember('13800000006')!, findMember('13800000007')!]
  takeCoupon(giver, 2)
  const phone = await open('pages/user/coupon/coupon', { as: giver.mobile })
  const give = async (to: string) => {
    await phone.misses('转送会员')
    await phone.tap('我要转送')
    await phone.type('转送会员', to)
    await phone.tap('确定')
  }
  await give(' ')
  await phone.sees('用户ID不能为空')
  expect(phone.asked(couponApi.give)).toEqual([])
  await phone.tap('取消')
  await give('99')
  await phone.sees('暂未搜索到相关会员')
  expect(phone.asked(couponApi.give)).toEqual([])
  await phone.tap('取消')
  await phone.sees('全场满减券')
  await give(String(receiver.id))
  await phone.sees(`（ID：${receiver.id}）`)
  await phone.tap('确定')
  await phone.sees('转送成功')
  await phone.misses('全场满减券')
  await phone.sees('新人专享券')
  expect(couponWallet(receiver).coupons.map(one => one.coupon_data.name)).toEqual(['全场满减券', '新人专享券'])
})

it.each([
  ['pages/user/footmark/list', '确认删除该商品？', '当前还没有浏览足迹哦，快去浏览商品吧~'],
  ['pages/user/collect/list', '', '当前还没有收藏哦，快去收藏你喜欢的商品吧~'],
])('%s lists saved products until they are removed', async (path, question, none) => {
  const phone = await open('pages/goods/detail?proId=7', { as: '13800000008' })
  await phone.sees('法式碎花收腰连衣裙')
  await push(path as 'pages/user/footmark/list')
  if (!question) await phone.tap('收藏的商品')
  await phone.tap('法式碎花收腰连衣裙')
  await phone.sees('加入购物车')
  await phone.back()
  await phone.misses('加入购物车')
  await phone.rests()
  // Before the list has been reloaded.
  phone.hold = true
  await phone.tap('删除法式碎花收腰连衣裙')
  if (question) {
    await phone.sees(question)
    await phone.tap('确定')
  }
  await until(() => phone.release(0))
  await phone.sees('删除成功')
  await phone.sees(none)
})

it.each([
  ['without a digest', () => '', '安装包无法验证，已取消更新'],
  ['with the digest of another one', () => '0'.repeat(64), '安装包校验失败，已取消更新'],
  [
    'as the mall made it',
    (body: string) => createHash('sha256').update(body).digest('hex'),
    '更新完成后需要重启APP才能生效',
  ],
])('checks a client package %s before it installs it', async (_, digest, words) => {
  const address = 'https://mall.example/mall/api/agreement/register'
  const sha256 = digest(String((await respond('GET', address, {}, Buffer.alloc(0)))!.body))
  const edition = { status: 1, type: 1, compulsive: 1, version_number: '9.0.0', remark: '更快了', address, sha256 }
  answer(checkEdition, () => edition)
  const phone = await open('pages/about/about')
  await phone.sees('最新版本v9.0.0')
  await phone.tap('检测更新')
  await phone.sees('更快了')
  await phone.tap('确定')
  await phone.sees(words)
  expect(saveFile).toHaveBeenCalledTimes(words.includes('取消') ? 0 : 1)
})

it('binds a phone number to an account without one, then shows it, also if the answer gets lost', async () => {
  const member = findMember('13800000005')!
  const phone = await open('pages/index/index', { as: member.mobile })
  member.mobile = ''
  await push('pages/user/info')
  await phone.tap('请设置你的手机号码')
  await phone.type('请输入手机号', '13900000055')
  await phone.tap('获取验证码')
  await phone.type('请输入验证码', await until(() => readSms('13900000055') ?? expect.fail('no message came')))
  loses(phone, identityApi.bindPhone)
  await phone.tap('确定')
  await phone.sees('绑定成功!')
  await phone.sees('13900000055')
  expect(member.mobile).toBe('13900000055')
})

it('offers no login to a member whose profile is refused', async () => {
  answer<never, unknown>(userApi.info, () => refuse('系统繁忙'))
  const phone = await open('pages/user/index', { as: '13800000003' })
  await phone.sees('点击重试')
  answer(userApi.info, () => ({ user_id: 3, nickname: '许知夏', identity: {} }) as never)
  await phone.tap('点击重试')
  await phone.sees('许知夏')
})
