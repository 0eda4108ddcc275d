import { onScopeDispose } from 'vue'

/** An event for pages anywhere in the stack. */
type AppEvent =
  /** An electronic coupon was paid. */
  | 'coupon_submit'
  /** An amount typed at a store's counter was paid, or became an order. */
  | 'counter_submit'
  /** A payment has succeeded, whatever it was for. */
  | 'paid'

const target = new EventTarget()

export const announce = (name: AppEvent) => void target.dispatchEvent(new Event(name))

/** Listens as long as the component lives. */
export function useEvent(name: AppEvent, run: () => void) {
  target.addEventListener(name, run)
  onScopeDispose(() => target.removeEventListener(name, run))
}
