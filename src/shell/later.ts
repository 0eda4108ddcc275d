import { type Component, defineComponent, h, shallowRef } from 'vue'

/**
 * A control that is fetched when it is first drawn. If it is lost, nothing stands in its place, and the next one that is
 * drawn tries again. Vue's own `defineAsyncComponent` would add half a kB to the first script.
 */
export function later<C extends Component>(load: () => Promise<{ default: C }>) {
  const control = shallowRef<C>()
  return defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      if (!control.value) load().then(loaded => (control.value = loaded.default), console.error)
      return () => control.value && h(control.value, attrs, slots)
    },
  }) as unknown as C
}
