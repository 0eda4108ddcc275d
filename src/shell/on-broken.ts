import { onErrorCaptured } from 'vue'

/** Vue's names for errors in setup, render and update: texts while developing, numbers in the built client. */
const DRAWING = /^(setup function|render function|component update)$|#runtime-(0|1|15)$/

/** Calls `run` when the component `part`, a child of this one, can't be drawn: its place would stay white. */
export function onBroken(part: () => unknown, run: () => void) {
  onErrorCaptured((error, instance, info) => {
    if (instance?.$.type !== part() || !DRAWING.test(info)) return undefined
    console.error(error)
    run()
    return false
  })
}
