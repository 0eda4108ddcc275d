const distance = ({ touches: [one, other] }: TouchEvent) =>
  one && other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 0

/** Recognises pinching; `enlarge` gets the factor since the last move. */
export function usePinch(enlarge: (times: number) => void) {
  let last = 0
  return {
    onTouchstart: (event: TouchEvent) => void (last = distance(event)),
    onTouchmove(event: TouchEvent) {
      const now = distance(event)
      if (last && now) enlarge(now / last)
      last = now
    },
  }
}
