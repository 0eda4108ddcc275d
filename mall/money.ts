import type { Amount } from '../src/server/endpoint.ts'

/** Whole cents of a sum in yuan. Money is added in cents alone: fractions of a yuan make "-0.00" and lose a cent. */
export const cents = (amount: Amount) => Math.round(Number(amount) * 100)

/** A sum in yuan as the mall writes it. */
export const yuan = (amount: Amount) => (cents(amount) / 100).toFixed(2)

/** What rows come to, in yuan. */
export const sum = <Row>(rows: readonly Row[], of: (row: Row) => Amount) =>
  rows.reduce((all, row) => all + cents(of(row)), 0) / 100

/** The same as the mall writes it. */
export const total = <Row>(rows: readonly Row[], of: (row: Row) => Amount) => yuan(sum(rows, of))
