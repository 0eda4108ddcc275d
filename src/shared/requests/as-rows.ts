import type { PageOf } from '@/server/endpoint'

/** The record that a row was made from. Two rows may have the same texts, but their records have different ids. */
export const recordOf = new WeakMap<object, unknown>()

/** Converts each record of a list. A record that can't be read is left out. */
export const readEach = <Row, Shown>(rows: readonly Row[] | undefined, read: (row: Row) => Shown) =>
  (rows || []).flatMap(row => {
    try {
      return [read(row)]
    } catch (error) {
      console.error(error)
      return []
    }
  })

/** A page of records, converted to rows. The mall may leave out an empty list. */
export const asRows = <Row, Shown>(reply: PageOf<Row> | undefined, read: (row: Row) => Shown): PageOf<Shown> => ({
  ...reply,
  list: readEach(reply?.list, row => {
    const shown = read(row)
    if (shown && typeof shown === 'object') recordOf.set(shown, recordOf.get(row as object) ?? row)
    return shown
  }),
})
