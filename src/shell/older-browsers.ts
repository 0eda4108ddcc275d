/* What the browsers inside other apps, which are some years behind, don't have yet. */

AbortSignal.timeout ??= ms => {
  const end = new AbortController()
  setTimeout(() => end.abort(), ms)
  return end.signal
}
