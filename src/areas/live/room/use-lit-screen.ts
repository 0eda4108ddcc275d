import { onScopeDispose, watch } from 'vue'
import { isAway } from './background'

/** The screen stays on. An iPhone darkens over a picture that is silent or repeats, and takes the camera with it. */
export function useLitScreen() {
  let lock: WakeLockSentinel | undefined
  let isGone = false
  async function light() {
    if (isAway.value || (lock && !lock.released)) return
    lock = await navigator.wakeLock?.request('screen').catch(() => undefined)
    if (isGone) void lock?.release()
  }
  watch(isAway, light, { immediate: true })
  // Some phones allow it after a touch only.
  addEventListener('click', light)
  onScopeDispose(() => {
    isGone = true
    removeEventListener('click', light)
    void lock?.release()
  })
}
