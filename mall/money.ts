import type { Amount } from '../src/server/endpoint.ts'

/** An amount in cents. Add money in cents only: fractions of a yuan lead to "-0.00" and lost cents. */
export const cents = (amount: Amount) => Math.round(Number(amount) * 100)

/** An amount as text with two decimals. */
export const yuan = (amount: Amount) => (cents(amount) / 100).toFixed(2)

/** The sum of an amount over rows, in yuan. */
export const sum = <Row>(rows: readonly Row[], of: (row: Row) => Amount) =>
  rows.reduce((all, row) => all + cents(of(row)), 0) / 100

/** The sum of an amount over rows, as text. */
export const total = <Row>(rows: readonly Row[], of: (row: Row) => Amount) => yuan(sum(rows, of))
