import { createCommentVNode, renderList as drawList, type VNode, withCtx } from 'vue'

// What templates are made of (see vite.config.ts), with a `v-for` of our own.
export * from 'vue'

type Draw = (...row: [row: unknown, key: number, at?: number]) => VNode

/** Draws a list as Vue does, but a row that can't be drawn costs itself alone. */
export function renderList(rows: unknown[], draw: Draw, ...kept: []) {
  // Vue tidies up behind a slot that stops halfway, and so behind a row. `_d: false`: it notes what may change in it.
  const drawRow = Object.assign(withCtx(draw) as Draw, { _d: false })
  return drawList(
    rows,
    (...row) => {
      try {
        return drawRow(...row)
      } catch (error) {
        console.error(error)
        return createCommentVNode('', true)
      }
    },
    ...kept,
  )
}
