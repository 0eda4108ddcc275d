import { leftTab, storedInTab } from './storage'

/** The id under which this tab's copy was stored last. A reload gives the page another one. */
const copyId = storedInTab<number>('copy')

/**
 * While another app is open, such as the camera, Android may end the whole browser. Its tabs come back with their pages, but
 * without what they had stored: so copies wait for the last three, which `startPhone` reads.
 */
document.addEventListener('visibilitychange', () => {
  const others = Object.entries({ ...leftTab.get() }).filter(([id]) => id !== `${copyId.get()}`)
  const id = history.state?.id
  copyId.set(id)
  leftTab.set(Object.fromEntries(document.hidden && id ? [...others.slice(-2), [id, sessionStorage]] : others))
})
