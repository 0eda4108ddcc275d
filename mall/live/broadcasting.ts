import { anchorApi, LiveStatus, ScreenAction } from '../../src/server/live.ts'
import { answer, refuse } from '../answer.ts'
import { now } from '../clock.ts'
import { findLive, ownLive, ownLives } from './lives.ts'
import { endMix } from './messenger.ts'
import { goodsOf } from './records.ts'
import { endStream } from './streams.ts'

answer(anchorApi.canStart, ({ record_id }, { member }) => {
  const live = ownLive(member, record_id)
  if (live.status !== LiveStatus.announced && live.status !== LiveStatus.running) refuse('直播已结束')
  if (ownLives(member).some(other => other !== live && other.status === LiveStatus.running))
    refuse('你有一场直播正在进行')
  return null
})
answer(anchorApi.start, ({ record_id }, { member }) => {
  const live = ownLive(member, record_id)
  if (live.status === LiveStatus.announced) Object.assign(live, { status: LiveStatus.running, start: now() })
  return null
})
answer(anchorApi.stop, ({ record_id }, { member }) => {
  const live = ownLive(member, record_id)
  if (live.status !== LiveStatus.running) refuse('直播没有在进行')
  // Without a recording there is nothing to watch.
  Object.assign(live, {
    status: live.recording ? LiveStatus.recorded : LiveStatus.ended,
    end: now(),
    onScreen: undefined,
  })
  endMix(live)
  void endStream(live.id, live.ownerId)
  return null
})
answer(anchorApi.mix, ({ record_id, conn_user_id }, { member }) => {
  const live = ownLive(member, record_id)
  const viewer = Number(conn_user_id)
  if (live.status !== LiveStatus.running) refuse('直播没有在进行')
  if (live.guest !== undefined && live.guest !== viewer) refuse('正在与其他观众连麦')
  if (viewer === member.id || !live.watchers.has(viewer)) refuse('对方已离开直播间')
  live.guest = viewer
  return null
})
answer(anchorApi.unmix, ({ record_id, conn_user_id }, { member }) => {
  const live = ownLive(member, record_id)
  if (live.guest === Number(conn_user_id)) endMix(live)
  return null
})

// The demo mall knows the duration itself: it takes the reports without keeping them.
for (const entry of [anchorApi.reportTime, anchorApi.saveTime])
  answer(entry as typeof anchorApi.stop, ({ record_id }, { member }) => {
    ownLive(member, record_id)
    return null
  })

answer(anchorApi.onScreen, ({ record_id }) => {
  const { onScreen } = findLive(record_id)
  return { list: onScreen ? [goodsOf(onScreen)] : [], page_count: 1 }
})
answer(anchorApi.putOnScreen, ({ record_id, goods_id, type }, { member }) => {
  const live = ownLive(member, record_id)
  const id = Number(goods_id)
  live.onScreen = Number(type) === ScreenAction.show ? id : undefined
  if (live.onScreen && !live.goods.includes(id)) live.goods.push(id)
  return null
})
