import { type LiveAnchor, type LiveGoods, type LiveRecord, LiveStatus } from '../../src/server/live.ts'
import { minuteText } from '../clock.ts'
import { findGoods } from '../goods.ts'
import { type Member, memberById } from '../members.ts'
import { total, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { anchorOf, type Live, watched } from './lives.ts'
import { groupOf } from './messenger.ts'
import { COMMISSION_RATE, salesOf } from './sales.ts'
import { streamOf } from './streams.ts'

export const goodsOf = (id: number): LiveGoods => {
  const { name, pictures, price, skus, sales } = findGoods(id)
  const inStock = skus.reduce((sum, { stock }) => sum + stock, 0)
  return {
    id,
    goods_id: id,
    goods_warehouse_id: id,
    name,
    cover_pic: picture(pictures[0]!),
    price: yuan(price),
    goods_stock: inStock,
    commission: yuan(price * COMMISSION_RATE),
    virtual_sales: sales,
    is_not_can_buy: 0,
    not_can_buy_reason: '',
  }
}

export function publicAnchor(ownerId: number, viewer?: Member): LiveAnchor {
  const { id, name, head, followers } = anchorOf(memberById(ownerId))
  return { id, user_id: ownerId, nick_name: name, head_img: head, is_focus: viewer && followers.has(viewer.id) ? 1 : 0 }
}

function guestOf({ id }: Live, user_id: number): LiveRecord['guest'] {
  const { nickname, avatar } = memberById(user_id)
  return { user_id, nickname, avatar_url: avatar, pull_url: streamOf(id, user_id).pull_url }
}

export function recordOf(live: Live, viewer?: Member): LiveRecord {
  const sales = live.status === LiveStatus.announced ? [] : salesOf(memberById(live.ownerId), live)
  const anchor = publicAnchor(live.ownerId, viewer)
  const { push_url, pull_url } = streamOf(live.id, live.ownerId)
  return {
    id: live.id,
    user_id: live.ownerId,
    anchor_id: anchor.id,
    anchor,
    title: live.title,
    cover_img: live.cover,
    category_id: live.category,
    status: live.status,
    start_time: minuteText(live.start),
    end_time: live.end,
    watch_num: watched(live),
    like_num: live.likes,
    pay_money: total(sales, ({ amount }) => amount),
    expect_commission: total(sales, ({ commission }) => commission),
    subscription_num: live.earlierSubscribers + live.subscribers.size,
    share_num: live.shares,
    // Only the anchor gets the address for broadcasting.
    push_url: viewer?.id === live.ownerId ? push_url : '',
    pull_url: live.status === LiveStatus.running ? (live.isPlayed ? live.recording : pull_url) : '',
    play_url: live.recording,
    im_group_id: groupOf(live),
    guest: live.guest === undefined ? undefined : guestOf(live, live.guest),
  }
}
