import type { PageOf } from '@/server/endpoint'

/** A page of records in the words that a list shows; a mall that has none may leave the list out. */
export const asRows = <Row, Shown>(reply: PageOf<Row>, read: (row: Row) => Shown): PageOf<Shown> => ({
  ...reply,
  list: (reply.list ?? []).map(read),
})
