import { changeCount } from '@/shell/changes'
import { type Action, useAction } from './use-action'

/**
 * An action for the rows of a list; the first argument is the row or its id. After a change, also one without an answer,
 * the list reloads. Until that is done, taps on the same row are ignored, since it still shows its old state.
 */
export function useRowAction<Row, More extends unknown[]>(
  run: (row: Row, ...more: More) => unknown,
  reload: () => unknown,
): Action<[Row, ...More]> {
  /** Rows whose change is done, while the list reloads. */
  const outdated = new Set<Row>()
  return useAction(async (row, ...more) => {
    if (outdated.has(row)) return
    const before = changeCount()
    try {
      await run(row, ...more)
    } finally {
      if (changeCount() !== before) {
        outdated.add(row)
        void Promise.resolve(reload()).finally(() => outdated.delete(row))
      }
    }
  })
}
