/** Parts into which the horizontal grid lines divide a chart. */
export const DIVISIONS = 5

/** The value of the highest grid line: rounded up, so that every grid line has a round value. */
export function axisTop(largest: number) {
  const unit = DIVISIONS * 10 ** Math.floor(Math.log10(largest / DIVISIONS))
  return Math.ceil(largest / unit) * unit
}
