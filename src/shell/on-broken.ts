import { onErrorCaptured } from 'vue'
import { drawApart } from './drawing'

/** While a component is set up, drawn or drawn anew: as words while developing, as numbers in the built client. */
const DRAWING = /^(setup function|render function|component update)$|#runtime-(0|1|15)$/

/** Tells when the component `part`, which stands in this one, can't be drawn: without a word its place would be white. */
export function onBroken(part: () => unknown, tell: () => void) {
  onErrorCaptured((error, instance, info) => {
    if (!instance || !DRAWING.test(info)) return undefined
    if (!/^setup|-0$/.test(info) && drawApart(instance)) return (console.error(error), false)
    if (instance.$.type !== part()) return undefined
    console.error(error)
    tell()
    return false
  })
}
