import { onScopeDispose, watch } from 'vue'
import { isDocumentHidden } from './document-hidden'

/** Keeps the screen on. While only muted or looping videos play, iPhones dim it, and that stops the camera, too. */
export function useWakeLock() {
  let lock: WakeLockSentinel | undefined
  let isGone = false
  async function keepOn() {
    if (isDocumentHidden.value || (lock && !lock.released)) return
    lock = await navigator.wakeLock?.request('screen').catch(() => undefined)
    if (isGone) void lock?.release()
  }
  watch(isDocumentHidden, keepOn, { immediate: true })
  // Some phones allow it only after a tap.
  addEventListener('click', keepOn)
  onScopeDispose(() => {
    isGone = true
    removeEventListener('click', keepOn)
    void lock?.release()
  })
}
