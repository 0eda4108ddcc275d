import { expect, it } from 'vitest'
import { addresses } from '../../mall/addresses'
import { lives, newLive, runningLive } from '../../mall/live/lives'
import { memberById } from '../../mall/members'
import { LiveStatus } from '../../src/server/live'
import { patience } from '../patience'
import { front, payFromBalance, phoneOf, type RealPhone, useBrowser } from './browser'

useBrowser([
  '--use-fake-ui-for-media-stream',
  '--use-fake-device-for-media-stream',
  '--allow-loopback-in-peer-connection',
])

const tap = (phone: RealPhone, name: string | RegExp) => phone.getByRole('button', { name }).last().click()
const sees = (phone: RealPhone, text: string | RegExp) => phone.getByText(text).last().waitFor()

/** How many frames each video has shown. */
const frames = (phone: RealPhone) =>
  front(phone)
    .locator('video')
    .evaluateAll(all => all.map(video => (video as HTMLVideoElement).getVideoPlaybackQuality().totalVideoFrames))

/** Waits until so many videos are playing. */
async function plays(phone: RealPhone, count: number) {
  const patient = { timeout: patience(60_000) }
  await expect.poll(async () => (await frames(phone)).filter(Boolean).length, patient).toBe(count)
  const before = await frames(phone)
  await expect.poll(async () => (await frames(phone)).every((now, at) => now > before[at]!), patient).toBe(true)
}

/** The brightness of a point that the fake camera's disc covers only when it is enlarged. */
const besideDisc = (phone: RealPhone) =>
  front(phone)
    .locator('video')
    .first()
    .evaluate(video => {
      const pen = document.createElement('canvas').getContext('2d')!
      pen.drawImage(video as HTMLVideoElement, 0, 0, 300, 150)
      return pen.getImageData(225, 80, 1, 1).data[1]!
    })

/** Zooms in with two fingers. */
async function spread(phone: RealPhone) {
  // A sheet that is still closing would take the touches.
  await phone.locator('.van-overlay:visible').last().waitFor({ state: 'hidden' })
  const fingers = await phone.context().newCDPSession(phone)
  const at = (apart: number) => [-apart, apart].map((x, id) => ({ x: 187 + x, y: 400, id }))
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(30) })
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(60) })
  await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

it('starts a live, which a viewer watches, joins and buys in, and later sees as a recording', async () => {
  const host = memberById(1)
  // An anchor has one live at a time.
  const other = runningLive(host)
  if (other) other.status = LiveStatus.recorded
  const live = newLive(1, { title: '跨年穿搭', goods: [1, 12, 17] })
  lives().unshift(live)
  addresses(memberById(4)).push(...addresses(host))
  const anchor = await phoneOf('13800000001', `live/pages/pusher/pusher?record_id=${live.id}`)
  // A streaming server that takes no video from browsers.
  await anchor.route('**/live-user-info*', async route => {
    const answer = await route.fetch()
    const text = (await answer.text()).replace(/"push_url":"[^"]+"/, '"push_url":"rtmp://streams.example/live"')
    await route.fulfill({ response: answer, body: text })
  })
  await anchor.reload()
  await sees(anchor, '复制推流地址')
  await anchor.unroute('**/live-user-info*')
  await anchor.reload()
  await tap(anchor, '开始直播')
  await anchor.getByRole('timer').waitFor()
  await front(anchor).locator('.anchor-head .seen').waitFor()
  const viewer = await phoneOf('13800000004', `live/pages/share/index?id=${live.id}`)
  await plays(viewer, 1)

  await viewer.getByPlaceholder('说点什么').fill('有小码吗')
  await tap(viewer, '发送')
  await sees(anchor, '有小码吗')
  await tap(viewer, '点赞')
  await tap(viewer, '礼物')
  await tap(viewer, /玫瑰/)
  // The message disappears by itself, so the test looks out for it before the tap.
  await Promise.all([sees(anchor, '送出玫瑰'), tap(viewer, /^发送/)])
  await tap(viewer, '关闭')

  await tap(anchor, '上架')
  await anchor.locator('.showcase-sheet', { hasText: '手作陶瓷马克杯' }).getByText('上屏讲解').click()
  await tap(anchor, '确定')
  await sees(viewer, '去购买')
  await tap(anchor, '关闭')
  await anchor.picture('live-anchor')

  await tap(anchor, '更多')
  await tap(anchor, '美颜')
  await Promise.all([sees(anchor, '镜像已关闭'), tap(anchor, '镜像')])
  await tap(anchor, '缩放')
  await tap(anchor, '关闭')
  await plays(viewer, 1)
  const ground = await besideDisc(viewer)
  await spread(anchor)
  await expect.poll(() => besideDisc(viewer), { timeout: patience(20_000) }).toBeGreaterThan(ground + 40)

  await tap(viewer, '连麦')
  await tap(viewer, '确定')
  await tap(anchor, '接受')
  await plays(anchor, 2)
  await plays(viewer, 2)
  await viewer.picture('live-together')
  await tap(viewer, '连麦')
  await tap(viewer, '取消连接')
  await sees(anchor, '连麦已取消')
  await tap(anchor, '确定')
  await tap(viewer, '确定')

  await front(viewer).getByText('手作陶瓷马克杯').click()
  await tap(viewer, '立即购买')
  await tap(viewer, '确定')
  await tap(viewer, '去支付')
  await payFromBalance(viewer)
  await front(anchor).locator('dl', { hasText: '成交' }).getByText('39.00').waitFor()

  await tap(anchor, '结束')
  await tap(anchor, '确定')
  await sees(anchor, '观看人数')
  await viewer.evaluate(id => (location.hash = `#/live/pages/share/index?id=${id}`), live.id)
  await plays(viewer, 1)
  // The anchor's recording, not one of the demo mall's own videos.
  expect(await front(viewer).locator('video').getAttribute('src')).toContain(`recordings/${live.id}.webm`)
  expect([...anchor.errors, ...viewer.errors]).toEqual([])
})

it('continues a recording after a glance at another app, and after it was paused from outside', async () => {
  const viewer = await phoneOf('13800000001', 'live/pages/play/play?record_id=3')
  await plays(viewer, 1)
  const second = await front(viewer)
    .locator('video')
    .evaluate(
      (video: HTMLVideoElement) =>
        new Promise<number>(done => {
          video.currentTime = 6
          video.ontimeupdate = () => {
            video.ontimeupdate = null
            video.onplaying = () => done(video.currentTime)
            document.dispatchEvent(new Event('visibilitychange'))
          }
        }),
    )
  expect(second).toBeGreaterThanOrEqual(6)

  // As when the headphones are pulled out.
  await front(viewer)
    .locator('video')
    .evaluate((video: HTMLVideoElement) => video.pause())
  await tap(viewer, '点击播放')
  await plays(viewer, 1)
})
