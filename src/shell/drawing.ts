import { createCommentVNode, renderList as drawAll, type VNodeChild, withCtx } from 'vue'

// What templates are compiled to comes from here (see `runtimeModuleName` in vite.config.ts): Vue's own, but for `v-for`.
export * from 'vue'

type DrawRow = (...row: unknown[]) => VNodeChild

/** What `v-for` does: a row that can't be drawn is left out. With Vue alone the whole component would be lost. */
export function renderList(rows: unknown[], drawRow: DrawRow, ...memo: []) {
  // A row that stops halfway would leave Vue in the middle of it. After a slot Vue tidies up, so each row is drawn as one;
  // `_d` is off while Vue draws its slots, too, or later changes would not be seen.
  const draw = Object.assign(withCtx(drawRow) as DrawRow, { _d: false })
  const drawOrSkip: DrawRow = (...row) => {
    try {
      return draw(...row)
    } catch (error) {
      console.error(error)
      return createCommentVNode()
    }
  }
  return drawAll(rows, drawOrSkip, ...memo)
}
