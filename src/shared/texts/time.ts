import { now } from '@/shell/clock'

/** Two digits: 7 is 07. */
export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** The mall's times are in China's time zone, which is this many milliseconds ahead of UTC. */
const CHINA_AHEAD = 8 * 3_600_000
/** The server's texts: "2026-12-23 07:35:00", "2026/12/23" or "2026年12月23日". */
const TIME_TEXT = /^(\d{4})[-/年](\d\d?)[-/月](\d\d?)日?(?:[ T](\d\d?):(\d\d)(?::(\d\d))?)?$/

/** A time in milliseconds, from seconds, milliseconds or a text. NaN if it is no time, also for 0. */
export function timeOf(time: number | string | null | undefined): number {
  const text = String(time ?? '').trim()
  // Seconds have ten digits.
  if (/^\d+$/.test(text)) return Number(text) * (text.length === 10 ? 1000 : 1) || NaN
  const parts = TIME_TEXT.exec(text)?.slice(1)
  // Browsers would take "12-24" for a day in 2001.
  if (!parts) return /\d{4}/.test(text) ? Date.parse(text) : NaN
  const [year = 0, month = 1, day = 1, ...clock] = parts.map(part => Number(part ?? 0))
  return Date.UTC(year, month - 1, day, ...clock) - CHINA_AHEAD
}

/**
 * Formats a time, by default as "yyyy-MM-dd hh:mm". "YYYY", "DD" and "HH" work, too; "M-d h:m" has no leading zeros. Texts
 * that aren't times stay as they are. 0, the time of what hasn't happened yet, becomes an empty text. A `Date` is
 * shown in the phone's time zone.
 */
export function dateFormat(time: number | string | Date | null | undefined, pattern = 'yyyy-MM-dd hh:mm'): string {
  const date = new Date(
    time instanceof Date ? time.getTime() - time.getTimezoneOffset() * 60_000 : timeOf(time) + CHINA_AHEAD,
  )
  if (Number.isNaN(date.getTime())) return Number(time) === 0 ? '' : String(time ?? '')
  const parts: Record<string, string> = {
    yyyy: String(date.getUTCFullYear()),
    MM: twoDigits(date.getUTCMonth() + 1),
    dd: twoDigits(date.getUTCDate()),
    hh: twoDigits(date.getUTCHours()),
    mm: twoDigits(date.getUTCMinutes()),
    ss: twoDigits(date.getUTCSeconds()),
    M: String(date.getUTCMonth() + 1),
    d: String(date.getUTCDate()),
    h: String(date.getUTCHours()),
    m: String(date.getUTCMinutes()),
    s: String(date.getUTCSeconds()),
  }
  return pattern.replace(/yyyy|YYYY|MM|dd|DD|hh|HH|mm|ss|[Mdhms]/g, key => parts[key] ?? parts[key.toLowerCase()]!)
}

/** Formats a timestamp. A time that the mall has written out stays as it is. */
export const formatTimestamp = (time: number | string | undefined, pattern?: string) =>
  /\D/.test(String(time ?? '')) ? String(time) : dateFormat(time, pattern)

/** Whole seconds until a time, rounded up: a countdown must not end before it. Undefined if there is none. */
export function secondsUntil(end: number | string | null | undefined) {
  const left = Math.ceil((timeOf(end) - now()) / 1000)
  return Number.isNaN(left) ? undefined : Math.max(0, left)
}

/** Whole minutes between two times. */
export const minutesBetween = (start: number | string, end: number | string) =>
  Math.floor((timeOf(end) - timeOf(start)) / 60_000) || 0

/** The time since or until a moment: "刚刚", "5分钟前", "3天前", "2天后". */
export function timeAgo(time: number | string | null | undefined): string {
  const seconds = (now() - timeOf(time)) / 1000
  if (Number.isNaN(seconds)) return String(time ?? '')
  const suffix = seconds < 0 ? '后' : '前'
  const minutes = Math.floor(Math.abs(seconds) / 60)
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟${suffix}`
  if (minutes < 60 * 24) return `${Math.floor(minutes / 60)}小时${suffix}`
  const days = Math.floor(minutes / 60 / 24)
  return days < 30 ? `${days}天${suffix}` : dateFormat(time, 'yyyy-MM-dd')
}
