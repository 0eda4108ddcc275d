import type { BookingField } from '@/server/booking'

/** The day at the beginning of a text such as "2026-12-23 00:00". */
export const dayIn = (text = '') => /^\d{4}-\d{2}-\d{2}/.exec(text)?.[0]

/** Whether the store offers this answer now. Its days and choices may have changed since the answer was given. */
export function isOffered({ key, min, max, list }: BookingField, answer: string) {
  if (key === 'radio') return (list ?? []).some(({ label }) => label === answer)
  if (key !== 'date') return true
  return answer >= (dayIn(min) ?? '') && answer <= (dayIn(max) ?? answer)
}
