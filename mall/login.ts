/*
 * Answers login requests with a token, after a check of either the code or the password, and sends
 * out the codes.
 */
import { defaults } from '../src/server/defaults.ts'
import { answer, refuse } from './answer.ts'
import { addMember, findMember, logIn } from './members.ts'
import { checkCode, sendCode } from './sms.ts'

answer(defaults.invite_config, () => ({ is_invite_register: 1, is_checked_agreement: '0' }))

answer(defaults.phoneCode, ({ mobile }, visit) => {
  sendCode(mobile)
  visit.msg = '验证码已发送'
  return null
})

/** A number that proves itself by a code is a member from then on. */
answer(defaults.login, ({ username, password, captcha }, visit) => {
  let member = findMember(username)
  if (captcha) checkCode(username, captcha)
  else if (!password) refuse('请输入验证码或密码')
  else if (!member || member.password !== password) refuse('手机号或密码错误')
  // Only the path with a code gets here without a member, as the password path refuses unknown
  // numbers.
  member ??= addMember(username)
  visit.msg = '登录成功'
  return { access_token: logIn(member) }
})
