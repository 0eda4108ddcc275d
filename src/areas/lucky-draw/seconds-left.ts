/**
 * The seconds of a raffle's countdown. Some malls send milliseconds, which are whole thousands. A number of seconds rarely
 * is one: then the countdown ends too early, and the page loads the time again.
 */
export function secondsLeft(time: number | string | undefined) {
  if (time === undefined) return undefined
  const left = Math.max(0, Number(time) || 0)
  return left % 1000 ? left : left / 1000
}
