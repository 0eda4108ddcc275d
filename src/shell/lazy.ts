import { type Component, defineComponent, h, shallowRef } from 'vue'

/**
 * A component that is loaded when it is first drawn. If that fails, nothing is drawn, and the next use tries again. Vue's
 * own `defineAsyncComponent` would add half a kB to the first script.
 */
export function lazy<C extends Component>(
  load: () => Promise<{ default: C }>,
  onLost: (error: unknown) => void = console.error,
) {
  const component = shallowRef<C>()
  return defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      if (!component.value) load().then(loaded => (component.value = loaded.default), onLost)
      return () => component.value && h(component.value, attrs, slots)
    },
  }) as unknown as C
}
