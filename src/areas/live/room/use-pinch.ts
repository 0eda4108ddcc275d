const distance = ({ touches: [one, other] }: TouchEvent) =>
  one && other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 0

/** Two fingers that move apart, or together: `enlarge` hears each time how many times as far they are. */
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
