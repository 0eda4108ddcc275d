import { afterEach, expect, it, vi } from 'vitest'
import { dateFormat, secondsUntil, timeOf } from '../../src/shared/texts/time'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

it.each(['Asia/Shanghai', 'America/New_York', 'Pacific/Auckland'])("reads the mall's clock on a phone in %s", zone => {
  vi.stubEnv('TZ', zone)
  const moment = Date.UTC(2026, 11, 24, 2, 30)
  expect(['2026-12-24 10:30:00', '2026/12/24 10:30', '2026年12月24日 10:30', moment / 1000].map(timeOf)).toEqual(
    Array(4).fill(moment),
  )
  expect(dateFormat(moment)).toBe('2026-12-24 10:30')
  expect(dateFormat('2026-12-24', 'M-d hh:mm')).toBe('12-24 00:00')
  // Dates that were chosen on the phone are in its own time zone.
  expect(dateFormat(new Date(2026, 11, 24), 'yyyy-MM-dd')).toBe('2026-12-24')
  expect([dateFormat('明天'), dateFormat('12-24 10:30'), dateFormat('0'), secondsUntil(''), secondsUntil(0)]).toEqual([
    '明天',
    '12-24 10:30',
    '',
    undefined,
    undefined,
  ])
})

it('ends a countdown at its time, not up to a second earlier', () => {
  vi.spyOn(Date, 'now').mockReturnValue(1_798_000_000_900)
  expect([1_798_000_001, 1_798_000_000].map(secondsUntil)).toEqual([1, 0])
})
