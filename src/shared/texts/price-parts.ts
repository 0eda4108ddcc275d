// A file of its own, since the home page needs this, but not money.ts.

/** "12" of "12.50". */
export const wholePart = (price: string | number) => String(price).split('.')[0]!
/** ".50" of "12.50". */
export const decimalPart = (price: string | number) => String(price).slice(wholePart(price).length)
