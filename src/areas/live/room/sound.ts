import { ref } from 'vue'

/** Browsers refuse sound before the first tap: lives begin without, and go on with it once it was asked for. */
export const hasSound = ref(false)
