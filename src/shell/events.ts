import { onScopeDispose } from 'vue'

/** What pages tell one another wherever they stand in the stack, and what comes with it. */
export interface AppEvents {
  /** A store's goods were ordered: carts are to be read again. */
  update_cart_list: void
  /** An electronic coupon has been paid. */
  coupon_submit: void
  /** A sum has left a store's counter for good, paid or as an order. */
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
