/** Every store is shown with this score: the mall sends none. */
export const FIXED_STORE_SCORE = '5.0'
/** Stands beside every product of a store: the mall sends no ratings of these either. */
export const FIXED_GOODS_RATING = '好评率：100%'
