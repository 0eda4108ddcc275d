import { anchorApi, LiveStatus, ScreenAction } from '../../src/server/live.ts'
import { answer, refuse } from '../answer.ts'
import { now } from '../clock.ts'
import { memberById } from '../members.ts'
import { findLive, type Live, ownLive, ownLives } from './lives.ts'
import { endMix, isIn, sendMessage } from './messenger.ts'
import { goodsOf } from './records.ts'
import { endStream } from './streams.ts'

answer(anchorApi.canStart, ({ record_id }, { member }) => {
  const one = ownLive(member, record_id)
  if (one.status !== LiveStatus.announced && one.status !== LiveStatus.running) refuse('直播已结束')
  if (ownLives(member).some(other => other !== one && other.status === LiveStatus.running))
    refuse('你有一场直播正在进行')
  return null
})
answer(anchorApi.start, ({ record_id }, { member }) => {
  const one = ownLive(member, record_id)
  if (one.status === LiveStatus.announced) Object.assign(one, { status: LiveStatus.running, start: now() })
  return null
})
answer(anchorApi.stop, ({ record_id }, { member }) => {
  const one = ownLive(member, record_id)
  if (one.status !== LiveStatus.running) refuse('直播没有在进行')
  // Without a recording there is nothing to watch.
  Object.assign(one, {
    status: one.recording ? LiveStatus.recorded : LiveStatus.ended,
    end: now(),
    onScreen: undefined,
  })
  endMix(one)
  sendMessage(one, 'CLOSE_LIVE', '')
  void endStream(one.id, one.by)
  return null
})
answer(anchorApi.mix, ({ record_id, conn_user_id }, { member }) => {
  const one = ownLive(member, record_id)
  const to = Number(conn_user_id)
  if (one.status !== LiveStatus.running) refuse('直播没有在进行')
  if (one.guest !== undefined && one.guest !== to) refuse('正在与其他观众连麦')
  if (to === member.id || !isIn(one, memberById(to))) refuse('对方已离开直播间')
  one.guest = to
  return null
})
answer(anchorApi.unmix, ({ record_id, conn_user_id }, { member }) => {
  const one = ownLive(member, record_id)
  if (one.guest === Number(conn_user_id)) endMix(one)
  return null
})

for (const entry of [anchorApi.reportTime, anchorApi.saveTime])
  answer(entry as typeof anchorApi.stop, ({ record_id }, { member }) => {
    ownLive(member, record_id)
    return null
  })

/** Puts a product on screen, or removes the present one. */
export function showGoods(live: Live, id?: number) {
  const before = live.onScreen
  live.onScreen = id
  if (id && !live.goods.includes(id)) {
    live.goods.push(id)
    sendMessage(live, 'ANCHOR_GOODSLIST', '橱窗已更新')
  }
  if (id) sendMessage(live, 'EXPLAIN', goodsOf(id))
  else if (before) sendMessage(live, 'REMOVE_EXPLAIN', before)
}

answer(anchorApi.onScreen, ({ record_id }) => {
  const { onScreen } = findLive(record_id)
  return { list: onScreen ? [goodsOf(onScreen)] : [], page_count: 1 }
})
answer(anchorApi.putOnScreen, ({ record_id, goods_id, type }, { member }) => {
  const one = ownLive(member, record_id)
  showGoods(one, Number(type) === ScreenAction.show ? Number(goods_id) : undefined)
  return null
})
