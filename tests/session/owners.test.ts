import { beforeEach, expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { findMember, logIn } from '../../mall/members'
import { orders } from '../../mall/orders'
import { identityApi } from '../../src/server/identity'
import { orderApi } from '../../src/server/order'
import { userInfo } from '../../src/session/member'
import { logout, refreshProfile, startSession } from '../../src/session/profile'
import { askMall } from '../../src/session/request'
import { isLogin, session } from '../../src/session/session'
import { orderData } from '../../src/shared/orders/order-data'
import { confirm } from '../../src/shell/feedback'
import { push } from '../../src/shell/stack'
import { open, type Phone, until } from '../phone'

const [FIRST, FOURTH] = ['13800000001', '13800000004']
const LINES = [{ id: 1, goods_attr_id: 101, num: 1, cart_id: 0 }]
const newLogin = (mobile: string) => logIn(findMember(mobile)!)

beforeEach(() => void vi.restoreAllMocks())

/** A phone on which a member is logged in and data of theirs is stored. */
async function openAs(address: string, mobile: string) {
  const phone = await open(address, { as: mobile })
  await refreshProfile()
  orderData.set(LINES)
  await phone.rests()
  return phone
}

function release(phone: Phone) {
  phone.hold = false
  phone.calls.forEach(call => call.answer())
}

it('logs out, then neither stored data nor late answers show the member', async () => {
  const phone = await openAs('pages/order/list', FIRST)
  phone.hold = true
  const late = refreshProfile()
  logout()
  release(phone)
  await late
  await phone.rests()
  expect([session.userInfo.get(), userInfo.value, orderData.get(), isLogin()]).toEqual([
    undefined,
    undefined,
    undefined,
    false,
  ])
  expect(phone.address()).toBe('/pages/index/index')
})

it('repeats a request that was refused for an older login', async () => {
  const phone = await openAs('pages/index/index', FIRST)
  session.token.set('expired')
  phone.hold = true
  const late = askMall(orderApi.list, { status: '', page: 1, limit: 10 })
  session.token.set(newLogin(FIRST))
  release(phone)
  expect((await late).list.length).toBeGreaterThan(0)
  expect(isLogin()).toBe(true)
  expect(phone.text()).not.toContain('您还未登录')
})

it.each([
  ['the same member', FIRST, '/pages/order/list?status=-1', LINES],
  ['another member', FOURTH, '/pages/index/index', undefined],
])("logs in %s, then shows that member's data", async (_, next, address, lines) => {
  const phone = await openAs('pages/order/list', FIRST)
  await push('pages/public/login')
  await phone.tap('密码登录')
  await phone.type('请输入您的手机号', next)
  await phone.type('请输入账号密码', '123456')
  await phone.tap('阅读并同意')
  await phone.tap('登录')
  await until(() => expect(phone.address()).toBe(address))
  expect(userInfo.value?.mobile).toBe(next)
  expect(orderData.get()).toEqual(lines)
})

it('leaves the login page early, and sees no page of the former member', async () => {
  const phone = await openAs('pages/order/list', FIRST)
  await push('pages/public/login')
  await phone.rests()
  phone.hold = true
  const login = startSession(newLogin(FOURTH))
  await phone.back()
  release(phone)
  await login
  await until(() => expect(phone.address()).toBe('/pages/index/index'))
})

it("closes the former member's pages and dialogs after a login in another tab", async () => {
  const phone = await openAs('pages/order/list', FIRST)
  const answered = confirm({ text: '是否确认转送' })
  await phone.sees('是否确认转送')
  session.token.set(newLogin(FOURTH))
  session.member.set(4)
  dispatchEvent(new Event('storage'))
  expect(await answered).toBe(false)
  await phone.rests()
  expect(phone.address()).toBe('/pages/index/index')
  expect(orderData.get()).toBeUndefined()
})

it('starts a tab again after another member has logged in, and sees nothing of the former one', async () => {
  const phone = await openAs('pages/order/list', FIRST)
  session.token.set(newLogin(FOURTH))
  session.member.set(4)
  await phone.reload()
  await phone.rests()
  expect([phone.address(), orderData.get()]).toEqual(['/pages/index/index', undefined])
})

it('binds a phone number, then sees the orders that were refused without one', async () => {
  const member = findMember(FIRST)!
  let isBound = false
  answer(
    orderApi.list,
    () => (isBound ? { list: orders(member), page_count: 1 } : refuse('请先绑定手机号', 2)) as never,
  )
  answer(identityApi.bindPhone, () => ((isBound = true), null) as never)
  const phone = await open('pages/order/list', { as: FIRST })
  await phone.sees('绑定手机')
  await phone.back()
  await phone.sees('请先绑定手机号')
  await phone.rests()
  expect(phone.address()).toBe('/pages/order/list?status=-1')

  await push('pages/public/bind')
  await phone.type('请输入您的手机号', FIRST)
  await phone.type('验证码', '1234')
  await phone.tap('绑定手机')
  await phone.misses('请先绑定手机号')
  await phone.sees('去支付')
})
