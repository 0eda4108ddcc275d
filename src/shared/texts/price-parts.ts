// Apart from money.ts, since the home page starts without that.

/** "12" of "12.50". */
export const wholePart = (price: string | number) => String(price).split('.')[0]!
/** ".50" of "12.50". */
export const decimalPart = (price: string | number) => String(price).slice(wholePart(price).length)
