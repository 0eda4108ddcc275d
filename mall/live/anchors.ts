import { anchorApi, AnchorStatus, LiveStatus } from '../../src/server/live.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { minuteText, now, timeOf } from '../clock.ts'
import { sum, total } from '../money.ts'
import {
  categories,
  idsOf,
  type Live,
  lives,
  needAnchor,
  newLive,
  ownLive,
  ownLives,
  runningLive,
  watched,
} from './lives.ts'
import { recordOf } from './records.ts'
import { COMMISSION_RATE, salesOf } from './sales.ts'
import { dropRecording } from './streams.ts'

answer(anchorApi.centre, (_, { member }) => {
  const { id, name, head, followers } = needAnchor(member)
  const liveList = ownLives(member)
  const sales = salesOf(member)
  // A live created for "now" waits here until its anchor starts it.
  const current =
    runningLive(member) ?? liveList.find(({ status, start }) => status === LiveStatus.announced && start <= now())
  return {
    id,
    nick_name: name,
    head_img: head,
    anchor_level: { name: '银牌主播' },
    status: current ? AnchorStatus.hasLive : AnchorStatus.noLive,
    fans_num: followers.size,
    sum_watch_num: sum(liveList, watched),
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
    commission: COMMISSION_RATE * 100,
    created_at: minuteText(since),
  }
})
const LONGEST_NAME = 20
answer(anchorApi.save, (changes, visit) => {
  const anchor = needAnchor(visit.member)
  if ('head_img' in changes) anchor.head = String(changes.head_img)
  else if (!String(changes.nick_name).trim() || String(changes.nick_name).length > LONGEST_NAME)
    refuse(`昵称为 1 到 ${LONGEST_NAME} 个字`)
  else anchor.name = String(changes.nick_name)
  visit.msg = '保存成功'
  return null
})

answer(anchorApi.categories, () => categories)

answer(anchorApi.create, ({ cover_img, title, category_id, goods_id }, { member }) => {
  const { showcase } = needAnchor(member)
  if (runningLive(member)) refuse('你有一场直播正在进行')
  const goods = goods_id ? idsOf(goods_id) : [...showcase]
  const live = newLive(member.id, { title, cover: cover_img, category: Number(category_id), goods })
  lives().unshift(live)
  return live.id
})

answer(anchorApi.notice, ({ id }, { member }) => {
  const { cover, title, introduce, category, goods, start } = ownLive(member, id)
  const start_time = minuteText(start)
  return { cover_img: cover, title, introduce, category_id: category, goods_id: goods.join(), start_time }
})
answer(anchorApi.saveNotice, ({ id, cover_img, title, introduce, category_id, goods_id, start_time }, { member }) => {
  needAnchor(member)
  const start = timeOf(String(start_time))
  if (!(start > now())) refuse('开播时间要晚于现在')
  const changes = { cover: cover_img, title, introduce, category: Number(category_id), goods: idsOf(goods_id), start }
  if (!id) lives().unshift(newLive(member.id, changes))
  else {
    const live = ownLive(member, id)
    if (live.status !== LiveStatus.announced) refuse('直播已经开始，不能修改')
    Object.assign(live, changes)
  }
  return null
})
answer(anchorApi.notices, ({ page }, { member }) => {
  needAnchor(member)
  const notices = ownLives(member).filter(({ status, end }) => status !== LiveStatus.recorded && !end)
  return pageOf(
    notices.map(live => ({
      ...recordOf(live, member),
      status: live.status === LiveStatus.running ? LiveStatus.recorded : live.status,
    })),
    page,
  )
})

const remove = (live: Live) => {
  if (live.status === LiveStatus.running) refuse('直播正在进行，不能删除')
  live.hidden = true
  dropRecording(live)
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
  const pastLives = ownLives(member)
    .filter(({ end }) => end)
    .toSorted((first, second) => second.end - first.end)
  return {
    live: pageOf(
      pastLives.map(live => recordOf(live, member)),
      page,
    ),
  }
})
