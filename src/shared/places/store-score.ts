/** Every store is shown with this score: the mall sends none. */
export const FIXED_STORE_SCORE = '5.0'
