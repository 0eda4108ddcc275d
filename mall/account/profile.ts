import { couponApi } from '../../src/server/coupon.ts'
import { identityApi } from '../../src/server/identity.ts'
import { OrderStatus } from '../../src/server/order.ts'
import { NEVER_SAVED, readSetting, saveSetting, type UserSettings } from '../../src/server/user-setting.ts'
import { answer, perMember, refuse } from '../answer.ts'
import { closeAccount, findMember, isClosed, memberById } from '../members.ts'
import { hasOpenRefund, orders } from '../orders.ts'

answer(couponApi.findMember, question => {
  const found = 'mobile' in question ? findMember(question.mobile) : memberById(question.user_id)
  // A gift to a closed account would be lost.
  if (!found || isClosed(found)) return refuse('会员不存在')
  const { id, nickname, avatar } = found
  return { id, nickname, avatar_url: avatar }
})

/** Only the demo member has saved a setting. */
const settings = perMember(({ id }): Partial<UserSettings> => (id === 1 ? { wechat_notice: { is_open: 1 } } : {}))

answer(readSetting, ({ setting_key }, { member }) => ({
  data: settings(member)[setting_key] ?? refuse('设置不存在', NEVER_SAVED),
}))

answer(saveSetting, ({ setting_key, data }, { member }) => {
  settings(member)[setting_key] = data
  return null
})

answer(identityApi.closingTerms, () => ({ switch: 1, text: '注销账号' }))

answer(identityApi.closeAccount, (_, { member }) => {
  const ownOrders = orders(member)
  if (ownOrders.some(hasOpenRefund)) refuse('您有售后还在处理，完成后才能注销')
  if (ownOrders.some(({ status }) => status === OrderStatus.unsent || status === OrderStatus.sent))
    refuse('您有订单还未完成，收货后才能注销')
  closeAccount(member)
  return null
})
