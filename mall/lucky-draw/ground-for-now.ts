/*
 * Lets modules register work through `meanwhile` that runs before the handlers given to this
 * `answer`, in order of registration. Rows are fetched afresh each time, and an error in a row
 * keeps the handler from running.
 */
import { answer as plain } from '../answer.ts'
const two = (v: number) => String(v).padStart(2, '0')
export const MINUTE = 60
export const DAY = 86_400
export const now = () => Math.floor(Date.now() / 1000)
export function timeText(at = now()) {
  const t = new Date(at * 1000)
  return `${t.getFullYear()}-${two(t.getMonth() + 1)}-${two(t.getDate())} ${[t.getHours(), t.getMinutes(), t.getSeconds()].map(two).join(':')}`
}
const dues: (() => void)[] = []
export const meanwhile = <Row>(rows: () => readonly Row[], goOn: (row: Row) => void) =>
  void dues.push(() => rows().forEach(goOn))
export const answer = ((to: never, run: (...all: never[]) => unknown) =>
  plain(to, ((...all: never[]) => (dues.forEach(d => d()), run(...all))) as never)) as unknown as typeof plain
