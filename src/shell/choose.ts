import { CANCELLED, questions } from './overlays'

/** Offers rows to choose from, with the present choice marked; undefined when the user chooses none. */
export const chooseRow = (rows: string[], title?: string, chosen?: number) =>
  new Promise<number | undefined>(resolve =>
    questions.push({ rows, title, chosen, answer: row => resolve(row === CANCELLED ? undefined : row) }),
  )

/** Offers records to choose from, by their names. */
export async function chooseNamed<Row extends { name: string }>(rows: readonly Row[], title?: string, chosen?: Row) {
  const index = await chooseRow(
    rows.map(({ name }) => name),
    title,
    chosen && rows.indexOf(chosen),
  )
  return index === undefined ? undefined : rows[index]
}
