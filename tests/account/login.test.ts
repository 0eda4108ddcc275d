import { afterEach, describe, expect, it, vi } from 'vitest'
import { answer } from '../../mall/answer'
import { findMember, logIn as tokenOf } from '../../mall/members'
import { readSms } from '../../mall/sms'
import { identityApi } from '../../src/server/identity'
import { userApi } from '../../src/server/user'
import { startAnnouncements } from '../../src/session/announcements'
import { loginAfterShare } from '../../src/session/login-prompt'
import { session } from '../../src/session/session'
import { push } from '../../src/shell/stack'
import { orderId } from '../orders'
import { loses, open, type Phone, until } from '../phone'

afterEach(() => vi.restoreAllMocks())

async function typeCode(phone: Phone, mobile: string, field: string, button = '获取验证码') {
  await phone.tap(button)
  const code = await until(() => readSms(mobile) ?? expect.fail('no message came'))
  await phone.type(field, code)
  return code
}

async function logIn(phone: Phone, mobile: string, password: string) {
  await phone.tap('密码登录')
  await phone.type('请输入您的手机号', mobile)
  await phone.type('请输入账号密码', password)
  await phone.tap('阅读并同意')
  await phone.tap('登录')
}

describe('the login', () => {
  it.each([
    ['a new phone', undefined],
    ["a phone on which another member's login has ended", 4],
  ])('returns to the page that asked for it, on %s', async (_, former) => {
    const phone = await open(`pages/order/pay?orderId=${orderId('13800000003', 2)}`, { as: false })
    if (former) session.member.set(former)
    dispatchEvent(new Event('storage'))
    await phone.tap('去登录')
    await phone.type('请输入您的手机号', '13800000003')
    await typeCode(phone, '13800000003', '请输入手机验证码')
    await phone.tap('阅读并同意')
    await phone.tap('登录')
    await phone.sees('登录成功')
    await phone.sees('支付金额')
    expect(phone.address()).toBe(`/pages/order/pay?orderId=${orderId('13800000003', 2)}`)
    expect(session.userInfo.get()?.mobile).toBe('13800000003')
  })

  it("asks the client's own mall after a link has opened another one", async () => {
    const phone = await open('mch/o2o/shop/index?id=1&mall_id=666', { as: false })
    await phone.rests()
    expect(phone.calls.at(-1)!.headers['x-mall-id']).toBe('666')
    await push('pages/public/login')
    await logIn(phone, '13800000001', '123456')
    await phone.sees('登录成功')
    const sent = phone.calls.slice(phone.calls.findIndex(({ path }) => path === identityApi.login.path))
    expect(new Set(sent.map(({ headers }) => headers['x-mall-id']))).toEqual(new Set(['1']))
  })

  it("isn't sent to another mall after a login in another tab", async () => {
    const phone = await open('mch/o2o/shop/index?id=1&mall_id=666', { as: false })
    await phone.rests()
    session.token.set(tokenOf(findMember('13800000001')!))
    dispatchEvent(new Event('storage'))
    // Pages opened from now on are the member's.
    expect(session.openedByVisitor.get()).toBeUndefined()
    await push('pages/goods/detail', { proId: 1 })
    await phone.rests()
    expect(phone.calls.at(-1)!.headers).toMatchObject({ 'x-access-token': session.token.get(), 'x-mall-id': '1' })
  })

  it.each([
    ['1380000', true, '请输入正确的手机号'],
    ['13800000001', false, '请同意协议后登录'],
  ])('sends nothing for the number %s with the agreement %s', async (mobile, agreed, words) => {
    const phone = await open('pages/public/login', { as: false })
    await phone.type('请输入您的手机号', mobile)
    if (agreed) await phone.tap('阅读并同意')
    await phone.tap('登录')
    await phone.sees(words)
    expect(phone.asked(identityApi.login)).toEqual([])
  })

  it('sends only the fields of the chosen tab, and works again after a refusal', async () => {
    const phone = await open('pages/public/login', { as: false })
    await phone.type('请输入手机验证码', '123')
    await logIn(phone, '13800000001', 'wrong')
    await phone.sees('手机号或密码错误')
    await phone.type('请输入账号密码', '123456')
    await phone.tap('登录')
    await phone.sees('登录成功')
    expect(phone.asked(identityApi.login)).toEqual([
      { username: '13800000001', password: 'wrong', captcha: '' },
      { username: '13800000001', password: '123456', captcha: '' },
    ])
  })

  it('opens again for visitors with a shared link, if the mall requires a login', async () => {
    const phone = await open('pages/user/privacyPolicy/privacyPolicy?pid=7', { as: false })
    await phone.setMall(mall => (mall.mall_setting.setting.is_share_mandatory_login = 1))
    loginAfterShare()
    await phone.sees('验证码登录')
    await phone.tap('返回')
    await phone.misses('验证码登录')
    await phone.sees('验证码登录')
    expect(session.wayBack.get()).toBe('/pages/user/privacyPolicy/privacyPolicy?pid=7')
    // The phone's own back has to lead out of the mall: the page below stays until the next tap.
    await phone.back()
    await phone.rests()
    await phone.misses('验证码登录')
    document.body.click()
    await phone.sees('验证码登录')
  })

  /** Returns from the messaging app's page with a code, for a login that needs a phone number. */
  async function comeBack() {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
    history.replaceState(null, '', '/?mark=5&code=abc&state=1')
    const opening = open('pages/public/login?pk_share_user_id=7&pk_activity_id=3', { as: false })
    session.wayBack.set(`/pages/order/pay?orderId=${orderId('13800000004', 2)}`)
    // The authorization was started in this tab.
    sessionStorage.setItem('web_login', '"5"')
    const phone = await opening
    await phone.type('请输入您的手机号', '13800000004')
    return phone
  }

  it('returns from the messaging app with a code, binds a phone number, then opens the page that asked for it', async () => {
    const phone = await comeBack()
    expect(phone.asked(identityApi.messagingAppLogin)).toMatchObject([
      { code: 'abc', share_user_id: '7', activity_id: '3' },
    ])
    expect(location.search).toBe('')
    await typeCode(phone, '13800000004', '验证码')
    await phone.tap('绑定手机')
    await phone.sees('支付金额')
    expect(phone.address()).not.toContain('key')
  })

  it("explains itself if the browser doesn't store it", async () => {
    const phone = await comeBack()
    vi.spyOn(session.token, 'set').mockReturnValue(false)
    await typeCode(phone, '13800000004', '验证码')
    await phone.tap('绑定手机')
    await phone.sees('无法保存登录状态')
    // Longer than the page waits before it continues.
    await new Promise(done => setTimeout(done, 1200))
    expect(phone.address()).toContain('pages/public/bind')
  })

  it('ignores a code or key from a link', async () => {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
    history.replaceState(null, '', '/?code=theirs')
    const phone = await open('pages/public/login', { as: false })
    await phone.sees('验证码登录')
    expect(location.search).toBe('')
    expect(phone.asked(identityApi.messagingAppLogin)).toEqual([])

    const bind = vi.fn<() => null>(() => null)
    answer(identityApi.bindPhone, bind as never)
    for (const [at, address] of [
      'pages/public/bind?key=theirs',
      'pages/public/authorization?form=login&key=theirs',
    ].entries()) {
      const bound = await open(address)
      await bound.type('请输入您的手机号', '13800000001')
      await bound.type(/验证码/, '1234')
      await bound.tap(/^绑定手机/)
      await until(() => expect(bind).toHaveBeenCalledTimes(at + 1))
      expect(bound.calls.map(({ ask }) => ask.key)).not.toContain('theirs')
    }
  })
})

it('sends one SMS code a minute, sooner for another number or where a refusal allows it', async () => {
  const phone = await open('pages/public/login', { as: false })
  await phone.type('请输入您的手机号', '13800000006')
  await phone.tap('获取验证码')
  await phone.sees(/重新发送\(\d+\)/)
  // Other tabs and pages keep the minute between two codes.
  await phone.tap('密码登录')
  await phone.tap('验证码登录')
  expect(phone.text()).toMatch(/重新发送/)
  for (const [page, refusals, again] of [
    ['pages/public/authorization', 1, false],
    ['pages/public/forget', 2, true],
  ] as const) {
    await push(page)
    await phone.type(/手机号/, '13800000006')
    await phone.tap('获取验证码')
    await until(() => expect(phone.refusals).toHaveLength(refusals))
    await phone.rests()
    expect(phone.text().includes('获取验证码')).toBe(again)
  }
  await phone.type('请输入您的手机号', '13800000007')
  await phone.tap('获取验证码')
  await until(() => expect(readSms('13800000007')).toBeTruthy())
})

it("goes back from the login, then a later login doesn't open the page that asked for it", async () => {
  const phone = await open('pages/user/coupon/coupon', { as: false })
  await phone.sees('再逛会')
  await phone.tap('去登录')
  await phone.tap('用户注册')
  await phone.sees('已有账号立即登录')
  await phone.back()
  await push('pages/user/index')
  await phone.tap('点击登录/注册')
  await logIn(phone, '13800000001', '123456')
  await phone.sees('林小满')
  expect(phone.address()).toBe('/pages/user/index')
})

it('opens a public page with an expired login, then no login is offered', async () => {
  const phone = await open('pages/user/privacyPolicy/privacyPolicy', { as: false })
  session.token.set('ended')
  await startAnnouncements()
  await phone.rests()
  expect(phone.asked(userApi.info)).toHaveLength(1)
  expect(phone.text()).not.toContain('您还未登录')
})

it('registers a member, then logs in', async () => {
  const phone = await open('pages/public/registered', { as: false })
  await phone.tap('立即注册')
  await phone.sees('请输入正确的手机号')
  await phone.type('请输入您的手机号', '13911112222')
  await typeCode(phone, '13911112222', '验证码')
  await phone.type('请输入您的密码', ' my secret ')
  await phone.type('请再次确认密码', 'my secret')
  await phone.tap('阅读并同意')
  loses(phone, identityApi.register)
  await phone.tap('立即注册')
  await phone.sees('注册成功')
  await phone.find('验证码登录')
  await logIn(phone, '13911112222', 'my secret')
  await phone.sees('登录成功')
})

it('resets the login password, also if the answer gets lost', async () => {
  const phone = await open('pages/public/forget', { as: false })
  await phone.type('请输入您的手机号', '13800000005')
  await typeCode(phone, '13800000005', '验证码')
  await phone.type('请设置您的密码', 'new-one')
  loses(phone, identityApi.resetPassword)
  await phone.tap('确认找回')
  await phone.sees('密码已重置')
  expect(findMember('13800000005')!.password).toBe('new-one')
})

it('sets a payment password, which has to have six digits', async () => {
  const phone = await open('pages/user/payment/password', { as: '13800000002' })
  const code = await typeCode(phone, '13800000002', '请输入验证码', '发送验证码')
  await phone.type('设置支付密码', '01234a')
  await phone.type('确认支付密码', '012345')
  await phone.tap('确认提交')
  await phone.sees('请输入6位数字交易密码')
  await phone.type('设置支付密码', '012345')
  await phone.tap('确认提交')
  await phone.sees('保存成功')
  expect(phone.asked(userApi.setPaymentPassword)).toEqual([
    { mobile: '13800000002', captcha: code, password: '012345', confirm_password: '012345' },
  ])
  expect(findMember('13800000002')!.paymentPassword).toBe('012345')
})
