import { ref } from 'vue'

/** Another app or tab is in front, or the phone is locked. */
export const isDocumentHidden = ref(document.hidden)

document.addEventListener('visibilitychange', () => (isDocumentHidden.value = document.hidden))
