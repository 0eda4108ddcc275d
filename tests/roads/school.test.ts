import { expect, it } from 'vitest'
import { patience } from '../patience'
import { button, front, openPhone, phoneOf, type RealPhone, useBrowser } from './browser'

// As on an iPhone, each player needs a tap before it may start by itself.
useBrowser(['--autoplay-policy=user-gesture-required'])

const second = (phone: RealPhone) =>
  front(phone)
    .locator('video')
    .evaluate(video => (video as HTMLVideoElement).currentTime)

it('moves the slider of a lesson without skipping anything, and goes on there after a reload', async () => {
  const phone = await openPhone('plugins/businessSchool/details/details?courseId=1')
  const video = front(phone).locator('video')
  await video.evaluate(one => void (one as HTMLVideoElement).play())
  await expect.poll(() => second(phone), { timeout: patience(20_000) }).toBeGreaterThan(1)

  const { x, y, width, height } = (await video.boundingBox())!
  const line = y + height - 22
  await phone.mouse.click(x + width * 0.7, line)
  await expect.poll(() => second(phone)).toBeLessThan(10)
  await phone.mouse.move(x + 24, line)
  await phone.mouse.down()
  for (let part = 0.1; part < 0.8; part += 0.02) {
    await phone.mouse.move(x + width * part, line)
    await phone.waitForTimeout(30)
  }
  await phone.mouse.up()
  await expect.poll(() => second(phone)).toBeLessThan(10)

  await video.evaluate(one => (one as HTMLVideoElement).pause())
  const left = Math.floor(await second(phone))
  await phone.reload()
  await expect.poll(() => second(phone).catch(() => 0), { timeout: patience(20_000) }).toBeGreaterThanOrEqual(left)
  expect(phone.errors).toEqual([])
})

it('plays the next lesson by itself, but not behind another page', async () => {
  const phone = await phoneOf('13800000003', 'plugins/businessSchool/details/details?courseId=13')
  await button(phone, /免费看全部课时/).click()
  await phone.getByText('转发好友').click()
  await button(phone, '播放').click()
  const video = phone.locator('.course-player video')
  const shows = (lesson: number) =>
    phone
      .locator(`.course-player video[src*="lesson=${lesson}"]`)
      .waitFor({ state: 'attached', timeout: patience(20_000) })
  const playToEnd = () => video.evaluate(one => void ((one as HTMLVideoElement).playbackRate = 16))
  await playToEnd()
  await shows(1302)
  await expect.poll(() => second(phone), { timeout: patience(20_000) }).toBeGreaterThan(0)

  let answer = () => {}
  await phone.route('**/course/play', async route => {
    await new Promise<void>(done => (answer = done))
    await route.continue()
  })
  const asked = phone.waitForRequest('**/course/play')
  await playToEnd()
  await asked
  await front(phone).getByRole('tab', { name: '评论' }).click()
  await button(phone, '写评论').click()
  await front(phone).getByText('提交评论').waitFor()
  answer()
  await shows(1303)
  await phone.waitForTimeout(1000)
  expect(await video.evaluate(one => (one as HTMLVideoElement).paused)).toBe(true)
  expect(phone.errors).toEqual([])
})

it("draws an album's poster", async () => {
  const phone = await openPhone('plugins/smart_album/detail/detail?id=2')
  await front(phone).locator('footer').getByText('分享').click()
  await phone.getByText('海报分享').click()
  const poster = phone.getByAltText('画册海报')
  await expect.poll(() => poster.evaluate(one => (one as HTMLImageElement).naturalWidth)).toBe(885)
  await phone.picture('album-poster')
  expect(phone.errors).toEqual([])
})
