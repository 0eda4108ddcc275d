import { createCommentVNode, renderList as drawAll, type VNodeChild, withCtx } from 'vue'

// Compiled templates import from here (`runtimeModuleName` in vite.config.ts): all of it is Vue's own except `v-for`.
export * from 'vue'

type DrawRow = (...row: unknown[]) => VNodeChild

/**
 * Draws `v-for`. A row that throws is left out; with Vue's own, the whole component would disappear. `memo` is what `v-memo`
 * adds.
 */
export function renderList(rows: unknown[], drawRow: DrawRow, ...memo: []) {
  // A row that throws would leave Vue's block tracking open. Vue closes it after a slot, so each row is drawn as a
  // slot. With `_d` true, Vue would stop tracking meanwhile, and later changes would not be drawn.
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
