/** Every store is shown with this score: the mall sends none. */
export const FIXED_STORE_SCORE = '5.0'
/** The mall sends no ratings of products either. */
export const RATING_OF_EVERY_PRODUCT = '好评率：100%'
