import { ref } from 'vue'

let count = 0

/** Grows whenever something may have changed at the mall: data from before is loaded again. */
export const changeCount = () => count
export const noteChange = () => void count++

/** Grows when the mall refuses a change: the page may show old data. */
export const refusals = ref(0)
