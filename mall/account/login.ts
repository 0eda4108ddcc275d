import { randomUUID } from 'node:crypto'
import { identityApi } from '../../src/server/identity.ts'
import { userApi } from '../../src/server/user.ts'
import { answer, refuse, type Visit } from '../answer.ts'
import { addMember, endLogins, findMember, logIn } from '../members.ts'
import { addReferral } from '../referrals.ts'
import { checkCode, sendCode } from '../sms.ts'

/** Registers a member. Their referrer is the inviter they named, else the member whose link they followed. */
function join({ headers }: Visit, mobile: string, password = '', inviter?: string) {
  const member = addMember(mobile, password)
  addReferral(member, inviter ? findMember(inviter)?.id : headers['x-parent-id'])
  return member
}

answer(identityApi.inviteSettings, () => ({ is_invite_register: 1, is_checked_agreement: 0 }))

answer(identityApi.sendCode, ({ mobile }, visit) => {
  sendCode(mobile)
  visit.msg = '验证码已发送'
  return null
})

/** The first login with an SMS code registers the number. */
answer(identityApi.login, ({ username, password, captcha }, visit) => {
  let member = findMember(username)
  if (captcha) checkCode(username, captcha)
  else if (!password) refuse('请输入验证码或密码')
  else if (!member || member.password !== password) refuse('手机号或密码错误')
  member ??= join(visit, username)
  visit.msg = '登录成功'
  return { access_token: logIn(member) }
})

function checkPassword(password: string, repeated: string) {
  if (password.length < 6) refuse('密码至少6位')
  if (password !== repeated) refuse('两次输入的密码不一致')
}

answer(identityApi.register, ({ mobile, password, confirm_password, captcha, invite_mobile }, visit) => {
  if (findMember(mobile)) refuse('该手机号已注册')
  if (invite_mobile && !findMember(invite_mobile)) refuse('推荐人不存在')
  checkPassword(password, confirm_password)
  checkCode(mobile, captcha)
  join(visit, mobile, password, invite_mobile)
  visit.msg = '注册成功'
  return null
})

answer(identityApi.resetPassword, ({ mobile, password, confirm_password, captcha }, visit) => {
  const member = findMember(mobile) ?? refuse('该手机号未注册')
  checkPassword(password, confirm_password)
  checkCode(mobile, captcha)
  member.password = password
  endLogins(member, visit.headers['x-access-token'])
  visit.msg = '密码已重置'
  return null
})

/** Keys of logins through the messaging app that still need a phone number. */
const pendingKeys = new Set<string>()

/** The demo mall can't check the code, so each of these logins needs a phone number. */
answer(identityApi.messagingAppLogin, ({ code }) => {
  if (!code) refuse('授权失败')
  const key = randomUUID()
  pendingKeys.add(key)
  return { access_token: '', config: { all_network_enable: 1 }, key }
})

answer(identityApi.bindLogin, ({ key = '', mobile, captcha }, visit) => {
  if (!pendingKeys.has(key)) refuse('登录已失效，请重新登录')
  checkCode(mobile, captcha)
  pendingKeys.delete(key)
  visit.msg = '绑定成功'
  return { access_token: logIn(findMember(mobile) ?? join(visit, mobile)) }
})

answer(identityApi.bindPhone, ({ mobile, captcha }, visit) => {
  const owner = findMember(mobile)
  if (owner && owner !== visit.member) refuse('该手机号已被绑定')
  checkCode(mobile, captcha)
  visit.member.mobile = mobile
  visit.msg = '绑定成功'
  return null
})

answer(userApi.setPaymentPassword, ({ mobile, captcha, password, confirm_password }, { member }) => {
  if (mobile !== member.mobile) refuse('请使用账号绑定的手机号')
  if (!/^\d{6}$/.test(password) || password !== confirm_password) refuse('请输入6位数字支付密码')
  checkCode(mobile, captcha)
  member.paymentPassword = password
  return null
})
