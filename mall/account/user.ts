/*
 * Answers the profile requests: reading a member's data, saving the form, and describing levels
 * and their benefits. Reading gathers the member object's fields, the ledger's holdings and the
 * number of usable coupons. Saving changes the member object in place, after checks that stop at
 * the first bad field.
 */
import { userApi } from '../../src/server/user.ts'
import { announcementSwitch } from '../announcements.ts'
import { answer, refuse } from '../answer.ts'
import { businessCard } from '../business-cards/cards.ts'
import { dayText } from '../clock.ts'
import { usableCoupons } from '../coupons.ts'
import { holding } from '../ledger.ts'
import { levels } from '../levels.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'

answer(userApi.info, (_, { member }) => ({
  user_id: member.id,
  nickname: member.nickname,
  avatar: member.avatar,
  mobile: member.mobile,
  birthday: member.birthday,
  id_card: member.id_card,
  balance: yuan(holding(member, 'balance')),
  score: holding(member, 'score'),
  coupon: usableCoupons(member).length,
  identity: {
    level_name: levels[member.level]!.name,
    member_level: member.level,
    member_pic_url: picture(`member-${Math.min(member.level, 3) + 1}.webp`),
  },
  business_card: { is_business_card: Number(!!businessCard(member)) },
  enable_broadcast: announcementSwitch(member).on,
}))

answer(userApi.update, ({ nickname, birthday, avatar, id_card }, visit) => {
  const { member } = visit
  const isName = typeof nickname === 'string' && /^[\u4E00-\u9FA5A-Za-z0-9]{2,15}$/.test(nickname)
  // An unchanged nickname passes even if it breaks the pattern, so other fields can still be
  // saved.
  if (!isName && nickname !== member.nickname) refuse('您输入的姓名格式有误')
  if (id_card && !/^\d{17}[\dX]$/i.test(id_card)) refuse('身份证号码格式有误')
  // Once set, the ID number must be sent again unchanged; leaving it out is refused too.
  if (member.id_card && id_card !== member.id_card) refuse('身份证号码不能修改')
  Object.assign(member, { nickname, birthday, avatar, id_card })
  visit.msg = '保存成功'
  return null
})

answer(userApi.levelApplicationSwitch, () => ({ member_center_entry: 1 }))

// Level 0 has no expiry date. Higher levels run to 30 June of next year: during 2025 that is
// 2026-06-30.
answer(userApi.benefits, (_, { member: { level } }) => ({
  up_data: { level, expired_date: level ? `${Number(dayText().slice(0, 4)) + 1}-06-30` : '' },
  balance_name: '余额',
  member_benefit_list: levels.filter(higher => higher.level > level),
}))
