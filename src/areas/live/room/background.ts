import { ref } from 'vue'

/** Another app is in front, or the phone is locked: nothing is heard, from either side. */
export const isAway = ref(document.hidden)

document.addEventListener('visibilitychange', () => (isAway.value = document.hidden))
