import { leftTab } from './storage'

/**
 * While another app is open, such as the camera, Android may end the whole browser. The tab comes back with its page, but
 * without what it had stored: so a copy waits for it, which `startPhone` reads.
 */
document.addEventListener('visibilitychange', () => {
  const id = history.state?.id
  if (document.hidden && id) leftTab.set({ [id]: sessionStorage })
  else leftTab.remove()
})
