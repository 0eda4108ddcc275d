/** The mall's one clock: times are in seconds, and every text of a time is written here, as people in the mall's town read it. */
export const MINUTE = 60
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

const HERE = 8 * HOUR

export const now = () => Math.floor(Date.now() / 1000)

/** When the mall opened its doors today: what is older is its past. */
export const openedAt = now()

/** 2026-12-23 07:35:00 */
export const timeText = (at = now()) =>
  new Date((Math.floor(at) + HERE) * 1000).toISOString().slice(0, 19).replace('T', ' ')

/** 2026-12-23 */
export const dayText = (at = now()) => timeText(at).slice(0, 10)

export const timeOf = (text: string) =>
  Date.parse(`${text.slice(0, 19).replace(' ', 'T')}${text.length > 10 ? '' : 'T00:00:00'}+08:00`) / 1000

/** When the day of a time began. */
export const startOfDay = (at = now()) => at - ((at + HERE) % DAY)

/** When the week of a time began, on a Monday. */
export const startOfWeek = (at = now()) => startOfDay(at) - ((Math.floor((at + HERE) / DAY) + 3) % 7) * DAY

/** How long ago it was, as news say it. */
export function agoText(text: string) {
  const ago = now() - timeOf(text)
  if (ago < HOUR) return '刚刚'
  return ago < DAY ? `${Math.floor(ago / HOUR)}小时前` : `${Math.floor(ago / DAY)}天前`
}
