/** Drops raffles that come twice: a new one moves the last row of a page to the next page. */
export const onceEach = <Row extends { id: number }>(rows: readonly Row[]) => [
  ...new Map(rows.map(row => [row.id, row])).values(),
]
