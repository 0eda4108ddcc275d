import { ref } from 'vue'

/** Browsers block sound before the first tap: lives start muted until the viewer turns the sound on. */
export const hasSound = ref(false)
