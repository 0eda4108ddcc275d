import { twoDigits } from '@/shared/texts/time'

/** A chapter's length, such as "1分1秒". Exactly one minute is "60秒", one hour "60分0秒". */
export function durationText(length: number | string | undefined): string {
  let seconds = Math.floor(Number(length))
  // The mall may send a text such as "12:30".
  if (Number.isNaN(seconds)) return String(length ?? '')
  let minutes = 0
  let hours = 0
  if (seconds > 60) {
    minutes = Math.floor(seconds / 60)
    seconds %= 60
  }
  if (minutes > 60) {
    hours = Math.floor(minutes / 60)
    minutes %= 60
  }
  return `${hours ? `${hours}小时` : ''}${minutes ? `${minutes}分` : ''}${seconds}秒`
}

/** A player's position: "01:40". */
export const clockText = (seconds: number) =>
  seconds ? `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(Math.floor(seconds % 60))}` : '00:00'
