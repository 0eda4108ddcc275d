import { expect, it } from 'vitest'
import { durationText } from '@/areas/school/durations'
import { mayPlay, rightsOf } from '@/areas/school/rights'
import type { CourseDetail } from '@/server/course'

const detail = (sell_type: number, is_bought: unknown, is_can_play: unknown, allow_member_levels: unknown = 1) =>
  ({ course: { sell_type, allow_member_levels }, is_bought, is_can_play }) as CourseDetail

it.each([
  ['for money', detail(1, 0, 0), 'buying'],
  ['for money, whatever else the mall says', detail(1, '0', '1'), 'buying'],
  ['for money, bought', detail(1, '1', 1), undefined],
  ['free, not yet taken', detail(3, 0, 0), 'buying'],
  ['for some members, one of them', detail(2, 0, '1'), undefined],
  ['for all members', detail(2, 0, 0, '0'), undefined],
  ['by sharing', detail(4, 0, 4), 'sharing'],
  ['by sharing, shared', detail(4, 0, 1), undefined],
])('opens a course %s', (_, course, by) => {
  const rights = rightsOf(course)
  expect(rights.opensBy).toBe(by)
  expect(rights.isOpen).toBe(!by)
  const chapter = { id: 1, name: '', video_length: 60 }
  expect(mayPlay(rights, { ...chapter, can_see: '0' })).toBe(!by)
  expect(mayPlay(rights, { ...chapter, can_see: '1' })).toBe(true)
})

it('opens a course for some members to nobody else', () =>
  expect(rightsOf(detail(2, 0, 0))).toEqual({ isOpen: false, lockText: '指定会员可观看' }))

it.each([
  [59, '59秒'],
  [60, '60秒'],
  [61, '1分1秒'],
  ['3600', '60分0秒'],
  [3661, '1小时1分1秒'],
  [7200, '2小时0秒'],
  ['12:30', '12:30'],
])('writes a length of %s', (length, text) => expect(durationText(length)).toBe(text))
