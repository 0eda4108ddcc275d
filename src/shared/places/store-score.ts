/** Every store is shown with this score: the mall sends none. */
export const STORE_SCORE = '5.0'
