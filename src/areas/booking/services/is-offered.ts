import type { BookingField } from '@/server/booking'

/** The day at the beginning of a text such as "2026-12-23 00:00". */
export const dayIn = (text = '') => /^\d{4}-\d{2}-\d{2}/.exec(text)?.[0]

/** Whether the store offers this answer now. Its days and choices may have changed since the answer was given. */
export function isOffered({ key, min, max, list }: BookingField, answer: string) {
  // The mall may write a number as text in a default answer, and as a number in the list.
  if (key === 'radio') return (list ?? []).some(({ label }) => `${label}` === `${answer}`)
  if (key !== 'date') return true
  // A default answer may have a time, too.
  const day = dayIn(answer) ?? ''
  return day >= (dayIn(min) ?? '') && day <= (dayIn(max) ?? day)
}
