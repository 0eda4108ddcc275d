/** 7 is 07. */
export const two = (value: number) => String(value).padStart(2, '0')

/** Seconds, milliseconds and the server's texts are all times; anything else is none. */
function asDate(time: number | string | null | undefined): Date | undefined {
  const text = String(time ?? '').trim()
  if (/^\d+$/.test(text)) return new Date(Number(text) * (text.length === 10 ? 1000 : 1))
  const date = new Date(text.replace(/^(\d{4})-(\d{2})-(\d{2}) /, '$1/$2/$3 '))
  return text && !Number.isNaN(date.getTime()) ? date : undefined
}

/**
 * Shows a time, "yyyy-MM-dd hh:mm" unless told otherwise; "YYYY", "DD" and "HH" mean the same, "M-d" has no leading
 * zeros. What is no time stays.
 */
export function dateFormat(time: number | string | null | undefined, pattern = 'yyyy-MM-dd hh:mm'): string {
  const date = asDate(time)
  if (!date) return String(time ?? '')
  const parts: Record<string, string> = {
    yyyy: String(date.getFullYear()),
    MM: two(date.getMonth() + 1),
    dd: two(date.getDate()),
    hh: two(date.getHours()),
    mm: two(date.getMinutes()),
    ss: two(date.getSeconds()),
    M: String(date.getMonth() + 1),
    d: String(date.getDate()),
  }
  return pattern.replace(/yyyy|YYYY|MM|dd|DD|hh|HH|mm|ss|M|d/g, key => parts[key] ?? parts[key.toLowerCase()]!)
}

/** Whole seconds that are left until a time. */
export const secondsUntil = (end: number | string) =>
  Math.max(0, Math.floor(((asDate(end)?.getTime() ?? 0) - Date.now()) / 1000))

/** Whole minutes from one time to another. */
export const minutesBetween = (start: number | string, end: number | string) =>
  Math.floor(((asDate(end)?.getTime() ?? 0) - (asDate(start)?.getTime() ?? 0)) / 60_000)

/** How long ago a time was: "刚刚", "5分钟前", "3天前"; what lies ahead is "2天后". */
export function timeAgo(time: number | string | null | undefined): string {
  const date = asDate(time)
  if (!date) return String(time ?? '')
  const seconds = (Date.now() - date.getTime()) / 1000
  const way = seconds < 0 ? '后' : '前'
  const minutes = Math.floor(Math.abs(seconds) / 60)
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟${way}`
  if (minutes < 60 * 24) return `${Math.floor(minutes / 60)}小时${way}`
  const days = Math.floor(minutes / 60 / 24)
  return days < 30 ? `${days}天${way}` : dateFormat(time, 'yyyy-MM-dd')
}
