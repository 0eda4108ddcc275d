/** How far the phone's clock is ahead of the mall's, in milliseconds. */
let ahead = 0

/** Corrects a wrong clock by the `date` header of the mall's answers, where the browser may read that. */
export function noteTime(text: string | null) {
  const difference = Date.now() - Date.parse(text ?? '')
  // A smaller difference may be the time that the answer took.
  if (!Number.isNaN(difference)) ahead = Math.abs(difference) > 30_000 ? difference : 0
}

/** The mall's time. */
export const now = () => Date.now() - ahead
