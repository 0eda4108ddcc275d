import { anchorApi, AnchorStatus, LiveStatus } from '../../src/server/live.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { now, timeOf, timeText } from '../clock.ts'
import { sum, total } from '../money.ts'
import {
  idsOf,
  type Live,
  lives,
  categories,
  needAnchor,
  newLive,
  ownLive,
  ownLives,
  runningLive,
  watched,
} from './lives.ts'
import { recordOf } from './records.ts'
import { RATE, salesOf } from './sales.ts'
import { dropRecording } from './streams.ts'

answer(anchorApi.centre, (_, { member }) => {
  const { id, name, head, followers } = needAnchor(member)
  const mine = ownLives(member)
  const sales = salesOf(member)
  // A live created for "now" waits here until its anchor starts it.
  const current =
    runningLive(member) ?? mine.find(({ status, start }) => status === LiveStatus.announced && start <= now())
  return {
    id,
    nick_name: name,
    head_img: head,
    anchor_level: { name: '银牌主播' },
    status: current ? AnchorStatus.hasLive : AnchorStatus.noLive,
    fans_num: followers.size,
    sum_watch_num: sum(mine, watched),
    order_count: new Set(sales.map(({ order }) => order.buyer)).size,
    order_money: total(sales, ({ amount }) => amount),
    commission: total(sales, ({ commission }) => commission),
    record: current ? recordOf(current) : null,
  }
})

answer(anchorApi.profile, (_, { member }) => {
  const { name, head, since } = needAnchor(member)
  return {
    head_img: head,
    nick_name: name,
    mobile: member.mobile,
    commission: RATE * 100,
    created_at: timeText(since).slice(0, 16),
  }
})
answer(anchorApi.save, (ask, visit) => {
  const mine = needAnchor(visit.member)
  if ('head_img' in ask) mine.head = String(ask.head_img)
  else if (!String(ask.nick_name).trim() || String(ask.nick_name).length > 20) refuse('昵称为 1 到 20 个字')
  else mine.name = String(ask.nick_name)
  visit.msg = '保存成功'
  return null
})

answer(anchorApi.categories, () => categories)

answer(anchorApi.create, ({ cover_img, title, category_id, goods_id }, { member }) => {
  const { showcase } = needAnchor(member)
  if (runningLive(member)) refuse('你有一场直播正在进行')
  const goods = goods_id ? idsOf(goods_id) : [...showcase]
  const one = newLive(member.id, { title, cover: cover_img, category: Number(category_id), goods })
  lives().unshift(one)
  return one.id
})

answer(anchorApi.notice, ({ id }, { member }) => {
  const { cover, title, introduce, category, goods, start } = ownLive(member, id)
  const start_time = timeText(start).slice(0, 16)
  return { cover_img: cover, title, introduce, category_id: category, goods_id: goods.join(), start_time }
})
answer(anchorApi.saveNotice, ({ id, cover_img, title, introduce, category_id, goods_id, start_time }, { member }) => {
  needAnchor(member)
  const start = timeOf(String(start_time))
  if (!(start > now())) refuse('开播时间要晚于现在')
  const given = { cover: cover_img, title, introduce, category: Number(category_id), goods: idsOf(goods_id), start }
  if (!id) lives().unshift(newLive(member.id, given))
  else {
    const one = ownLive(member, id)
    if (one.status !== LiveStatus.announced) refuse('直播已经开始，不能修改')
    Object.assign(one, given)
  }
  return null
})
answer(anchorApi.notices, ({ page }, { member }) => {
  needAnchor(member)
  const mine = ownLives(member).filter(({ status, end }) => status !== LiveStatus.recorded && !end)
  return pageOf(
    mine.map(one => recordOf(one, member)),
    page,
  )
})

const remove = (one: Live) => {
  if (one.status === LiveStatus.running) refuse('直播正在进行，不能删除')
  one.hidden = true
  dropRecording(one)
}
answer(anchorApi.deleteNotice, ({ id }, visit) => {
  remove(ownLive(visit.member, id))
  visit.msg = '删除成功'
  return null
})
answer(anchorApi.deleteHistory, ({ id }, visit) => {
  remove(ownLive(visit.member, id))
  visit.msg = '删除成功'
  return null
})
answer(anchorApi.history, ({ page }, { member }) => {
  needAnchor(member)
  const mine = ownLives(member)
    .filter(({ end }) => end)
    .toSorted((one, other) => other.end - one.end)
  return {
    live: pageOf(
      mine.map(one => recordOf(one, member)),
      page,
    ),
  }
})
