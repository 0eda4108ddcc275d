let count = 0

/** Grows whenever something may have changed at the mall: what a page shows from before is asked for again. */
export const changeCount = () => count
export const noteChange = () => void count++
