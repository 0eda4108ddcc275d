import { leftTab } from './storage'

/**
 * While another app is open, such as the camera, Android may end the whole browser. Its tabs come back with their pages, but
 * without what they had stored: so copies wait for the last three, which `startPhone` reads.
 */
document.addEventListener('visibilitychange', () => {
  const id = history.state?.id
  const others = Object.entries({ ...leftTab.get() }).filter(([other]) => other !== `${id}`)
  leftTab.set(Object.fromEntries(document.hidden && id ? [...others.slice(-2), [id, sessionStorage]] : others))
})
