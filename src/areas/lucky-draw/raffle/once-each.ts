/** A new period pushes the others down: the last of one page comes again with the next, its clock some seconds on. */
export const onceEach = <Row extends { id: number }>(rows: readonly Row[]) => [
  ...new Map(rows.map(row => [row.id, row])).values(),
]
