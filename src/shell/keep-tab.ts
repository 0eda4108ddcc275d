import { stored } from './storage'

/**
 * All that the tab which was left last has stored, under the id of its page in front. A login removes it: in a full storage
 * it could take up the room for the token.
 */
export const leftTab = stored<Record<number, object>>('tab')

/**
 * While another app is open, such as the camera, Android may end the whole browser. The tab comes back with its page, but
 * without what it had stored: so a copy waits for it, which `startPhone` reads.
 */
document.addEventListener('visibilitychange', () => {
  const id = history.state?.id
  if (document.hidden && id) leftTab.set({ [id]: sessionStorage })
  else leftTab.remove()
})
