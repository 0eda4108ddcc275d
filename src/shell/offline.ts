/**
 * Whether there is no network. Browsers inside other apps may say so all the time: then the client's own address is asked,
 * which changes nothing.
 */
export const isOffline = async () =>
  !navigator.onLine &&
  fetch(location.pathname, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(5000) }).then(
    () => false,
    () => true,
  )
