import type { PageOf } from '@/server/endpoint'

/** Which record a shown row was read from: rows may read alike, records have numbers of their own. */
export const recordOf = new WeakMap<object, unknown>()

/** Reads each record of a list; one that can't be read costs itself alone. */
export const readEach = <Row, Shown>(rows: readonly Row[] | undefined, read: (row: Row) => Shown) =>
  (rows || []).flatMap(row => {
    try {
      return [read(row)]
    } catch (error) {
      console.error(error)
      return []
    }
  })

/** A page of records in the words that a list shows; a mall that has none may leave the list out. */
export const asRows = <Row, Shown>(reply: PageOf<Row> | undefined, read: (row: Row) => Shown): PageOf<Shown> => ({
  ...reply,
  list: readEach(reply?.list, row => {
    const shown = read(row)
    if (shown && typeof shown === 'object') recordOf.set(shown, row)
    return shown
  }),
})
