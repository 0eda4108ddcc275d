import { afterEach, expect, it, vi } from 'vitest'
import { shareCard } from '@/shell/share'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['handed to the sheet', async () => {}, 1, 0],
  ['the sheet was closed', () => Promise.reject(new DOMException('', 'AbortError')), 0, 0],
  ['the sheet may not open', () => Promise.reject(new DOMException('', 'NotAllowedError')), 1, 1],
  ['there is no sheet', undefined, 1, 1],
])('counts as shared what has left the phone: %s', async (_, share, counted, copied) => {
  const writeText = vi.fn(async () => {})
  vi.stubGlobal('navigator', { share, clipboard: { writeText } })
  const shared = vi.fn()
  await shareCard({ path: 'pages/index/index', shared })
  expect([shared, writeText].map(({ mock }) => mock.calls.length)).toEqual([counted, copied])
})
