import { afterEach, expect, it, vi } from 'vitest'
import { announcePayment } from '../../mall/announcements'
import { answer, refuse } from '../../mall/answer'
import { findMember } from '../../mall/members'
import { startPayment } from '../../mall/payment-app'
import { announcementApi } from '../../src/server/announcement'
import { appVersionApi } from '../../src/server/app-update'
import { userApi } from '../../src/server/user'
import { startAnnouncements } from '../../src/session/announcements'
import { isNewer, offerUpdate } from '../../src/session/update'
import { openInPaymentApp, payByApp } from '../../src/shell/payment'
import { open, until } from '../phone'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('pays only what the member confirms, and only once', async () => {
  const phone = await open('pages/index/index')
  const paid = vi.fn<() => void>()
  const payload = startPayment(12.5, paid)

  const cancelled = payByApp(payload, 'wechat')
  await phone.sees('12.50')
  await phone.tap('取消')
  expect(await cancelled).toBe(false)
  await phone.misses('模拟支付')

  const left = payByApp(payload.alipay_content, 'alipay')
  await phone.sees('12.50')
  await phone.back()
  expect(await left).toBe(false)
  await phone.misses('模拟支付')
  expect(paid).not.toHaveBeenCalled()

  const confirmed = payByApp(payload, 'wechat')
  await phone.tap('确认支付')
  expect(await confirmed).toBe(true)
  await phone.misses('模拟支付')

  const again = payByApp(payload, 'wechat')
  await phone.tap('确认支付')
  await phone.sees('订单不存在或已支付')
  await phone.tap('取消')
  expect(await again).toBe(false)
  expect(paid).toHaveBeenCalledOnce()
})

it('asks for one more tap before it opens a payment window', async () => {
  const phone = await open('pages/index/index')
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  const left = openInPaymentApp('https://pay.example.com/1')
  await phone.tap('取消')
  expect(await left).toBe(false)
  const paying = openInPaymentApp('https://pay.example.com/1')
  await phone.sees('付完请回到这里')
  expect(opened).not.toHaveBeenCalled()
  await phone.tap('去支付')
  expect(await paying).toBe(true)
  expect(opened).toHaveBeenCalledWith('https://pay.example.com/1', '_blank', 'noopener')
})

it.each([
  ['2.10.0', '2.9.0', true],
  ['2.9.0', '2.10.0', false],
  ['2.1', '2.1.0', false],
  ['2.1.0.1', '2.1', true],
  ['3', '2.9.9', true],
])('version %s against %s: newer is %s', (offered, own, newer) => {
  expect(isNewer(offered, own)).toBe(newer)
})

it('offers a newer client for this system only, which can be put off unless the mall forces it', async () => {
  const phone = await open('pages/index/index')
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android')
  const config = {
    version: '99.0',
    description: '更快\\n更稳',
    update_url: 'https://mall.test/app',
  }
  answer(appVersionApi.latest, () => ({ ...config, platform: ['ios'] }) as never)
  await offerUpdate()
  expect(phone.text()).not.toContain('发现新版本')

  answer(appVersionApi.latest, () => ({ ...config, platform: ['ios', 'android'] }) as never)
  void offerUpdate()
  await phone.sees(/发现新版本 更快 更稳/)
  await phone.tap('稍后再说')
  await phone.misses('发现新版本')

  answer(appVersionApi.latest, () => ({ ...config, platform: ['android'], is_forced_update: 1 }) as never)
  void offerUpdate()
  await phone.sees('立即更新')
  expect(phone.text()).not.toContain('稍后再说')
  answer(appVersionApi.latest, () => null)
})

it.each([
  ['iPhone', { apple_id: '42' }, 'https://apps.apple.com/cn/app/id42'],
  ['iPhone', {}, 'https://mall.test/app'],
  ['Android', { apple_id: '42', android_download_way: '1' }, 'https://mall.test/app'],
  [
    'Android',
    { android_download_way: '3', package_name: 'test.mall', update_url: '' },
    'market://details?id=test.mall',
  ],
])('gets the newer client for %s with %o from %s', async (system, where, source) => {
  const phone = await open('pages/index/index')
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(system)
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  const config = { version: '99.0', platform: ['ios', 'android'], update_url: 'https://mall.test/app', ...where }
  answer(appVersionApi.latest, () => config as never)
  void offerUpdate()
  await phone.tap('立即更新')
  await until(() => expect(opened).toHaveBeenCalledWith(source, '_blank', 'noopener'))
  answer(appVersionApi.latest, () => null)
})

/**
 * Starts the announcements for a member who has them switched on, on a phone whose sounds end at once. `isBlocked`: the
 * browser plays none yet.
 */
async function listen(isBlocked = false) {
  const phone = await open('pages/index/index')
  const played: string[] = []
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    if (isBlocked) throw new DOMException('', 'NotAllowedError')
    played.push(this.src)
    this.dispatchEvent(new Event('ended'))
  })
  answer(userApi.info, () => ({ enable_broadcast: 1 }) as never)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const ended = vi.fn<() => void>()
  void startAnnouncements().then(ended)
  await vi.advanceTimersByTimeAsync(10)
  return { phone, play, played, ended, polls: () => phone.asked(announcementApi.latest).length }
}

it('announces waiting payments one after another, then asks every two seconds until that is switched off', async () => {
  const member = findMember('13800000001')!
  announcePayment(member)
  announcePayment(member)
  const { phone, played, ended, polls } = await listen()
  expect(played).toHaveLength(2)
  expect(phone.asked(announcementApi.markPlayed)).toEqual([{ broadcast_id: 1 }, { broadcast_id: 2 }])
  expect(polls()).toBe(3)
  await vi.advanceTimersByTimeAsync(1900)
  expect(polls()).toBe(3)
  await vi.advanceTimersByTimeAsync(100)
  expect(polls()).toBe(4)

  // The second call reads that the member has switched them off, and the loop ends.
  answer(userApi.info, () => ({ enable_broadcast: '0' }) as never)
  await startAnnouncements()
  await vi.advanceTimersByTimeAsync(4000)
  expect(polls()).toBe(4)
  expect(ended).toHaveBeenCalled()
})

it('announces nothing more once the mall refuses the profile', async () => {
  const { polls } = await listen()
  const before = polls()
  answer(userApi.info, () => refuse('账号异常'))
  await startAnnouncements()
  await vi.advanceTimersByTimeAsync(4000)
  expect(polls()).toBe(before)
})

it('tries again at once after one failure, then with pauses, and stops after a refusal', async () => {
  const { phone, ended, polls } = await listen()
  phone.offline = true
  await vi.advanceTimersByTimeAsync(2000)
  expect(polls()).toBe(3)
  await vi.advanceTimersByTimeAsync(1900)
  expect(polls()).toBe(3)
  phone.offline = false
  answer(announcementApi.latest, () => refuse('未开通'))
  await vi.advanceTimersByTimeAsync(100)
  expect(polls()).toBe(4)
  expect(ended).toHaveBeenCalled()
})

it('is silent after the first tap when another tab has announced the payment meanwhile', async () => {
  answer(announcementApi.latest, () => ({ id: 7, url: 'chime' }))
  const { phone, play } = await listen(true)
  expect(phone.asked(announcementApi.markPlayed)).toEqual([])
  play.mockClear()
  localStorage.setItem('announcement', '7')
  // Ends the announcements.
  answer(announcementApi.latest, () => refuse('未开通'))
  document.body.click()
  await vi.advanceTimersByTimeAsync(10)
  expect(phone.asked(announcementApi.markPlayed)).toEqual([{ broadcast_id: 7 }])
  expect(play).not.toHaveBeenCalled()
})

it('announces no payment to the next customer: ten seconds without a tap end the wait', async () => {
  answer(announcementApi.latest, () => ({ id: 7, url: 'chime' }))
  const { phone, play } = await listen(true)
  await vi.advanceTimersByTimeAsync(9900)
  expect(phone.asked(announcementApi.markPlayed)).toEqual([])
  // Ends the announcements.
  answer(announcementApi.latest, () => refuse('未开通'))
  await vi.advanceTimersByTimeAsync(100)
  expect(phone.asked(announcementApi.markPlayed)).toEqual([{ broadcast_id: 7 }])
  play.mockClear()
  document.body.click()
  expect(play).not.toHaveBeenCalled()
})

it('announces a payment once, although the mall sends it again', async () => {
  answer(announcementApi.latest, () => ({ id: 7, url: 'chime' }))
  const { phone, played } = await listen()
  await vi.advanceTimersByTimeAsync(5000)
  expect(phone.asked(announcementApi.markPlayed).length).toBeGreaterThan(1)
  expect(played).toHaveLength(1)
})
