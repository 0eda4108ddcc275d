let ahead = 0

/** A phone's clock may be wrong: the mall says with its answers what time it is, where the browser may read that. */
export function noteTime(text: string | null) {
  const off = Date.now() - Date.parse(text ?? '')
  // Answers are on their way for some time, and the header knows whole seconds.
  if (!Number.isNaN(off)) ahead = Math.abs(off) > 30_000 ? off : 0
}

export const now = () => Date.now() - ahead
