/** Pixels between two fingers; 0 without a second one. */
const distance = ({ touches: [first, second] }: TouchEvent) =>
  first && second ? Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY) : 0

/** Recognises pinching; `zoomBy` gets the factor since the last move. */
export function usePinch(zoomBy: (factor: number) => void) {
  let last = 0
  return {
    onTouchstart: (event: TouchEvent) => void (last = distance(event)),
    onTouchmove(event: TouchEvent) {
      const current = distance(event)
      if (last && current) zoomBy(current / last)
      last = current
    },
  }
}
