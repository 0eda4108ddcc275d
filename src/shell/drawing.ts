import { h, renderList as drawList, type VNode, withCtx } from 'vue'

// What templates are made of (see vite.config.ts), with a `v-for` of our own.
export * from 'vue'

/** Since something could not be drawn, each row of a list is a part of its own. */
let apart = false

/** Draws once more what has just failed, its rows apart. False: they were so already, and it is no row's fault. */
export function drawApart(failed: { $forceUpdate: () => void }) {
  if (apart) return false
  apart = true
  failed.$forceUpdate()
  return true
}

const Row = (_: object, { slots }: { slots: { default?: () => VNode[] } }) => slots.default?.()

type Draw = (row: unknown, key: number, at?: number) => VNode

/** Draws a list as Vue does, but a row that can't be drawn costs itself alone. */
export function renderList(rows: unknown[], draw: Draw, ...kept: []) {
  const alone: Draw = (row, key, at) => h(Row, { key }, { default: withCtx(() => [draw(row, key, at)]) })
  return drawList(rows, apart ? alone : draw, ...kept)
}
