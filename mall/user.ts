import { user } from '../src/server/user.ts'
import { answer } from './answer.ts'
import { holding } from './ledger.ts'
import { picture } from './pictures.ts'

answer(user.userInfo, (_, { member }) => ({
  user_id: member.id,
  nickname: member.nickname,
  avatar: member.avatar,
  mobile: member.mobile,
  birthday: member.birthday,
  id_card: member.id_card,
  balance: holding(member, 'balance').toFixed(2),
  score: holding(member, 'score'),
  coupon: 0,
  identity: {
    level_name: ['普通会员', '银卡会员', '金卡会员', '钻石会员'][member.level]!,
    member_level: member.level,
    member_pic_url: picture(`member-${member.level + 1}.webp`),
  },
  business_card: { is_business_card: false },
  enable_broadcast: 0,
}))
