// In a file of its own: the home page needs only this part of money.ts.

/** The yuan of a price, which are shown large; `afterYuan` is the rest. */
export const yuan = (price: string | number) => String(price).split('.')[0]!
export const afterYuan = (price: string | number) => String(price).slice(yuan(price).length)
