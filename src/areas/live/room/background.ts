import { ref } from 'vue'

/** The app is in the background, or the phone is locked: sound and microphone are off. */
export const isInBackground = ref(document.hidden)

document.addEventListener('visibilitychange', () => (isInBackground.value = document.hidden))
