import { onScopeDispose } from 'vue'

/** Events between pages anywhere in the stack, with the type of their value. */
export interface AppEvents {
  /** An electronic coupon has been paid. */
  coupon_submit: void
  /** An amount that was typed at a store's counter has been paid or become an order. */
  counter_left: void
  /** A city was chosen, by its name. */
  city: string
}

const target = new EventTarget()

export function announce<Name extends keyof AppEvents>(
  name: Name,
  ...[value]: AppEvents[Name] extends void ? [] : [value: AppEvents[Name]]
) {
  target.dispatchEvent(new CustomEvent(name, { detail: value }))
}

/** Listens as long as the page or control lives. */
export function useEvent<Name extends keyof AppEvents>(name: Name, run: (value: AppEvents[Name]) => void) {
  const listener = (event: Event) => run((event as CustomEvent<AppEvents[Name]>).detail)
  target.addEventListener(name, listener)
  onScopeDispose(() => target.removeEventListener(name, listener))
}
