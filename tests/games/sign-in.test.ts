import { expect, it, vi } from 'vitest'
import { movements } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { signInApi } from '../../src/server/sign-in'
import { open } from '../phone'

const noonOf = (day: string) => vi.spyOn(Date, 'now').mockReturnValue(Date.parse(`${day}T12:00:00+08:00`))

it('signs in once a day and counts consecutive days, also after a lost answer', async () => {
  const member = findMember('13800000003')!
  const points = () => movements(member).flatMap(({ title, amount }) => (title === '每日签到' ? [amount] : []))
  noonOf('2027-01-30')
  let phone = await open('plugins/sign_in/sign_in', { as: member.mobile })
  await phone.sees('已连续签到0天')
  await phone.tap('点击签到')
  await phone.sees('签到成功')
  await phone.sees('已连续签到1天')
  expect(phone.asked(signInApi.month)).toHaveLength(1)
  expect(points()).toEqual([5])

  noonOf('2027-01-31')
  phone = await open('plugins/sign_in/sign_in', { as: member.mobile })
  await phone.sees('已连续签到1天')
  phone.deaf = true
  await phone.tap('点击签到')
  await phone.sees('可能已经成功')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('每日签到2027-01-31')
  await phone.rests()
  await phone.back()
  await phone.sees('已连续签到2天')
  await phone.sees('已签到')
  expect(points()).toEqual([5, 5])

  // The page stays open overnight.
  noonOf('2027-02-01')
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.sees(/2027 年 2 月 .* 点击签到/)
  // A day without a sign-in passes, and the next one begins just before the tap.
  noonOf('2027-02-02')
  await phone.tap('点击签到')
  await phone.sees('已连续签到1天')
  expect([...phone.top.querySelectorAll('.signed')].map(day => day.textContent)).toEqual(['2'])
})

it('lets members sign in for the new day when the page stays open over midnight', async () => {
  noonOf('2027-03-01')
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const phone = await open('plugins/sign_in/sign_in', { as: '13800000005' })
  await phone.tap('点击签到')
  await phone.sees('已签到')
  noonOf('2027-03-02')
  vi.advanceTimersByTime(60_000)
  await phone.sees('点击签到')
  vi.useRealTimers()
})

it('turns to other months, which begin on the right weekday', async () => {
  noonOf('2026-12-23')
  const phone = await open('plugins/sign_in/sign_in', { as: '13800000004' })
  await phone.sees('2026 年 12 月 日 一 二 三 四 五 六 1 ')
  await phone.tap('下个月')
  await phone.sees(/2027 年 1 月 .* 31 /)
  await phone.tap('上个月')
  await phone.tap('上个月')
  await phone.sees(/2026 年 11 月 .* 30 点击签到/)
  expect(phone.asked(signInApi.month).map(({ month }) => month)).toEqual(['2026-12', '2027-01', '2026-12', '2026-11'])
  const blanks = () => [...phone.top.querySelectorAll('.sign-in-calendar li')].filter(one => !one.textContent)
  expect(blanks()).toHaveLength(0)
  await phone.tap('上个月')
  await phone.sees(/2026 年 10 月 .* 31 点击签到/)
  expect(blanks()).toHaveLength(4)
})
