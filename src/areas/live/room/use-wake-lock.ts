import { onScopeDispose, watch } from 'vue'
import { isAway } from './background'

/** Keeps the screen on. iPhones dim it over muted or looping videos, which stops the camera, too. */
export function useWakeLock() {
  let lock: WakeLockSentinel | undefined
  let isGone = false
  async function light() {
    if (isAway.value || (lock && !lock.released)) return
    lock = await navigator.wakeLock?.request('screen').catch(() => undefined)
    if (isGone) void lock?.release()
  }
  watch(isAway, light, { immediate: true })
  // Some phones allow it only after a tap.
  addEventListener('click', light)
  onScopeDispose(() => {
    isGone = true
    removeEventListener('click', light)
    void lock?.release()
  })
}
