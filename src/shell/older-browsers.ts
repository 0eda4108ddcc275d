/* What the browsers inside other apps, which are some years behind, don't have yet. */

URL.canParse ??= (address, base) => {
  try {
    return Boolean(new URL(address, base))
  } catch {
    return false
  }
}

AbortSignal.timeout ??= ms => {
  const end = new AbortController()
  setTimeout(() => end.abort(new DOMException('', 'TimeoutError')), ms)
  return end.signal
}
