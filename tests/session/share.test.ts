import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { findMember } from '../../mall/members'
import { dropExpiredLogin, forgetProfile } from '../../src/session/member'
import { session } from '../../src/session/session'
import { shareCard } from '../../src/session/share'
import { open, until } from '../phone'

beforeEach(() => localStorage.clear())
afterEach(() => vi.unstubAllGlobals())

it.each([
  ['handed to the sheet', async () => {}, 1, 0],
  ['the sheet was closed', () => Promise.reject(new DOMException('', 'AbortError')), 0, 0],
  ['the sheet is open already', () => Promise.reject(new DOMException('', 'InvalidStateError')), 0, 0],
  ['the sheet may not open', () => Promise.reject(new DOMException('', 'NotAllowedError')), 1, 1],
  ['there is no sheet', undefined, 1, 1],
])('shares a card, and counts it unless the member cancelled: %s', async (_, share, counted, copied) => {
  const writeText = vi.fn(async () => {})
  vi.stubGlobal('navigator', { share, clipboard: { writeText } })
  const shared = vi.fn()
  await shareCard(() => ({ path: 'pages/index/index', shared }))
  expect([shared, writeText].map(({ mock }) => mock.calls.length)).toEqual([counted, copied])
})

it('copies a card as text and as HTML with its picture; a visitor names the member whose link led here', async () => {
  session.referrer.set(3)
  const write = vi.fn(async (_items: { kinds: Record<string, Blob> }[]) => {})
  vi.stubGlobal('navigator', { clipboard: { write } })
  vi.stubGlobal(
    'ClipboardItem',
    class {
      constructor(readonly kinds: Record<string, Blob>) {}
    },
  )
  await shareCard(() => ({ title: '<b>杯子</b>', path: '/pages/goods/detail?proId=1', picture: '/mall/cup.webp' }))
  const { kinds } = write.mock.calls[0]![0][0]!
  const link = `${location.origin}/#/pages/goods/detail?proId=1&pid=3`
  expect(await kinds['text/plain']!.text()).toBe(link)
  const card = new DOMParser().parseFromString(await kinds['text/html']!.text(), 'text/html')
  expect(card.querySelector('a')!.href).toBe(link)
  expect(card.querySelector('img')!.src).toBe(`${location.origin}/mall/cup.webp`)
  expect(card.body.textContent).toBe(`<b>杯子</b>${link}`)
})

it("shares a link with the member's id, which it asks for if it is not stored", async () => {
  const phone = await open('pages/goods/detail?proId=1')
  const share = vi.fn(async (_card: ShareData) => {})
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { share }))
  await phone.rests()
  forgetProfile()
  phone.offline = true
  await phone.tap('分享')
  await phone.sees('网络不给力')
  expect(share).not.toHaveBeenCalled()
  phone.offline = false
  await phone.tap('分享')
  await until(() => expect(share).toHaveBeenCalled())
  expect(share.mock.calls[0]![0].url).toContain(`pid=${findMember('13800000001')!.id}`)
  for (const path of ['pages/diy/diy?id=7', 'pages/diy/diy?id=7&pid=9']) await shareCard(() => ({ path }))
  expect(share.mock.calls.slice(1).map(([{ url }]) => url!.split('#')[1])).toEqual([
    '/pages/diy/diy?id=7&pid=1',
    '/pages/diy/diy?id=7&pid=9',
  ])

  // Once the login has expired, the friend whose link was opened last must not take the member's place.
  session.referrer.set(3)
  dropExpiredLogin()
  await shareCard(() => ({ path: 'pages/diy/diy?id=7' }))
  expect(share.mock.lastCall![0].url).toContain('pid=1')
})

it('shares with a second tap what the browser refuses to share after a slow answer', async () => {
  const phone = await open('pages/goods/detail?proId=1')
  const share = vi.fn(async () => {}).mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  vi.stubGlobal('navigator', Object.create(navigator, { share: { value: share }, clipboard: {} }))
  await phone.tap('分享')
  await phone.sees('链接已准备好')
  await phone.tap('分享')
  await until(() => expect(share).toHaveBeenCalledTimes(2))
})
