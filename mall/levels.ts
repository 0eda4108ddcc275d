import type { MemberLevel } from '../src/server/user.ts'
import { picture } from './pictures.ts'

const benefits = {
  goods: { pic_url: picture('menu-coupon.webp'), title: '会员专享', content: '标有会员专享的商品，银卡起可以购买' },
  birthday: { pic_url: picture('menu-gift.webp'), title: '生日礼', content: '生日当月送一张无门槛优惠券' },
  service: { pic_url: picture('menu-service.webp'), title: '专属客服', content: '咨询和售后优先接待，无需排队' },
  delivery: { pic_url: picture('menu-packet.webp'), title: '运费券', content: '每月 1 日发放 4 张运费券' },
}

const { goods, birthday, service, delivery } = benefits

/** Member levels, lowest first. The last one isn't open yet. */
export const levels: MemberLevel[] = [
  { name: '普通会员', level: 0, rule: [] },
  { name: '银卡会员', level: 1, rule: [goods] },
  { name: '金卡会员', level: 2, rule: [goods, birthday, delivery] },
  { name: '钻石会员', level: 3, rule: [goods, birthday, delivery, service] },
  { name: '黑金会员', level: 4 },
]
