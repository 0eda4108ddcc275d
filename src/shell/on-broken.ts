import { onErrorCaptured } from 'vue'

/** While a component is set up, drawn or drawn anew: as words while developing, as numbers in the built client. */
const DRAWING = /^(setup function|render function|component update)$|#runtime-(0|1|15)$/

/** Tells when the component `part`, which stands in this one, can't be drawn: without a word its place would be white. */
export function onBroken(part: () => unknown, tell: () => void) {
  onErrorCaptured((error, instance, info) => {
    if (instance?.$.type !== part() || !DRAWING.test(info)) return undefined
    console.error(error)
    tell()
    return false
  })
}
