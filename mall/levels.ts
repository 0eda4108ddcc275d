import type { MemberLevel } from '../src/server/user.ts'
import { picture } from './pictures.ts'

const benefits = {
  price: { pic_url: picture('menu-coupon.webp'), title: '会员价', content: '标有会员价的商品，直接按会员价购买' },
  points: { pic_url: picture('nav-09.webp'), title: '多倍积分', content: '购物所得积分按等级翻倍，可抵扣现金' },
  birthday: { pic_url: picture('menu-gift.webp'), title: '生日礼', content: '生日当月送一张无门槛优惠券' },
  service: { pic_url: picture('menu-service.webp'), title: '专属客服', content: '咨询和售后优先接待，无需排队' },
  delivery: { pic_url: picture('menu-packet.webp'), title: '运费券', content: '每月 1 日发放 4 张运费券' },
}

const { price, points, birthday, service, delivery } = benefits

/** The levels of members, the lowest first; the last one is still being thought out. */
export const levels: MemberLevel[] = [
  { name: '普通会员', level: 0, rule: [] },
  { name: '银卡会员', level: 1, rule: [price, points] },
  { name: '金卡会员', level: 2, rule: [price, points, birthday, delivery] },
  { name: '钻石会员', level: 3, rule: [price, points, birthday, delivery, service] },
  { name: '黑金会员', level: 4 },
]
