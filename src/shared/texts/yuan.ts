// Apart from the other texts of money: the home page needs no more.

/** The yuan of a price stand large, what follows them small. */
export const yuan = (price: string | number) => String(price).split('.')[0]!
export const afterYuan = (price: string | number) => String(price).slice(yuan(price).length)
