import { leftTab } from './storage'

/** Links in other apps open new tabs: the copies of so many tabs stay. */
const MOST = 3
/** The id under which this tab's copy is stored; after a reload that of the former page. */
let own = history.state?.id ?? 0

/**
 * While another app is open, such as the camera, Android may end the whole browser. The tab comes back with its page, but
 * without what it had stored: so a copy waits for it, which `startPhone` reads.
 */
document.addEventListener('visibilitychange', () => {
  const copies: Record<number, object> = { ...leftTab.get() }
  delete copies[own]
  own = history.state?.id ?? 0
  if (document.hidden && own) {
    copies[own] = sessionStorage
    // The oldest come first.
    for (const id of Object.keys(copies).slice(0, -MOST)) delete copies[Number(id)]
  }
  leftTab.set(copies)
})
