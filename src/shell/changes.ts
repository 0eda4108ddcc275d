import { ref } from 'vue'

let count = 0

/** Grows whenever something may have changed at the mall: what a page shows from before is asked for again. */
export const changeCount = () => count
export const noteChange = () => void count++

/** Grows when the mall has refused what a page sent: what the page shows may be old. */
export const refusals = ref(0)
