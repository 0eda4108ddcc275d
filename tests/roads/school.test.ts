import { expect, it } from 'vitest'
import { patience } from '../patience'
import { front, openPhone, type RealPhone, useBrowser } from './browser'

useBrowser()

const second = (phone: RealPhone) =>
  front(phone)
    .locator('video')
    .evaluate(video => (video as HTMLVideoElement).currentTime)

it('moves the slider of a lesson without skipping anything, and goes on there after a reload', async () => {
  const phone = await openPhone('plugins/businessSchool/details/details?courseId=1')
  const video = front(phone).locator('video')
  await video.evaluate(one => (one as HTMLVideoElement).play())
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

it("draws an album's poster", async () => {
  const phone = await openPhone('plugins/smart_album/detail/detail?id=2')
  await front(phone).locator('footer').getByText('分享').click()
  await phone.getByText('海报分享').click()
  const poster = phone.getByAltText('画册海报')
  await expect.poll(() => poster.evaluate(one => (one as HTMLImageElement).naturalWidth)).toBe(885)
  await phone.picture('album-poster')
  expect(phone.errors).toEqual([])
})
