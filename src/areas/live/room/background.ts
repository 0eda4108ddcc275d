import { ref } from 'vue'

/** Another app or tab is in front, or the phone is locked. */
export const isInBackground = ref(document.hidden)

document.addEventListener('visibilitychange', () => (isInBackground.value = document.hidden))
