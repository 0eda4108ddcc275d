import { changeCount } from '@/shell/changes'
import { type Action, useAction } from './use-action'

/**
 * What a tap on a row does, given that row or its id first. Once something may have changed, also without an answer, the
 * rows are asked for again. Meanwhile other rows can be tapped, but not this one: it is shown as it was.
 */
export function useRowAction<Row, More extends unknown[]>(
  run: (row: Row, ...more: More) => unknown,
  reload: () => unknown,
): Action<[Row, ...More]> {
  const renewing = new Set<Row>()
  return useAction(async (row, ...more) => {
    if (renewing.has(row)) return
    const before = changeCount()
    try {
      await run(row, ...more)
    } finally {
      if (changeCount() !== before) {
        renewing.add(row)
        void Promise.resolve(reload()).finally(() => renewing.delete(row))
      }
    }
  })
}
