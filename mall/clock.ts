/** The demo mall's clock. Times are Unix seconds; texts are in the time zone of the mall. */
export const MINUTE = 60
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

const TIME_ZONE = 8 * HOUR

export const now = () => Math.floor(Date.now() / 1000)

/** When the demo mall was started. Everything older is made up as its past. */
export const openedAt = now()

/** 2026-12-23 07:35:00 */
export const timeText = (at = now()) =>
  new Date((Math.floor(at) + TIME_ZONE) * 1000).toISOString().slice(0, 19).replace('T', ' ')

/** 2026-12-23 07:35 */
export const minuteText = (at = now()) => timeText(at).slice(0, 16)

/** 2026-12-23 */
export const dayText = (at = now()) => timeText(at).slice(0, 10)

/** 2026-12 */
export const monthText = (at = now()) => timeText(at).slice(0, 7)

export const timeOf = (text: string) =>
  Date.parse(`${text.slice(0, 19).replace(' ', 'T')}${text.length > 10 ? '' : 'T00:00:00'}+08:00`) / 1000

export const startOfDay = (at = now()) => at - ((at + TIME_ZONE) % DAY)

/** Weeks begin on Monday. The first day of Unix time was a Thursday, three days after one. */
export const startOfWeek = (at = now()) => startOfDay(at) - ((Math.floor((at + TIME_ZONE) / DAY) + 3) % 7) * DAY

/** How long ago a time was, as "5小时前". */
export function agoText(text: string) {
  const ago = now() - timeOf(text)
  if (ago < HOUR) return '刚刚'
  return ago < DAY ? `${Math.floor(ago / HOUR)}小时前` : `${Math.floor(ago / DAY)}天前`
}
