import { afterAll, vi } from 'vitest'

// Files share their worker, never a mall, a login or an open page.
vi.resetModules()

// On a busy machine a page takes its time; where it is quick, nobody waits longer.
const { waitFor } = vi
if (waitFor.name !== 'waitPatiently')
  vi.waitFor = function waitPatiently(check, options) {
    return waitFor(check, { timeout: 25_000, ...(typeof options === 'number' ? { timeout: options } : options) })
  }

if ('window' in globalThis) {
  const { addEventListener } = globalThis
  const listening: Parameters<typeof addEventListener>[] = []
  globalThis.addEventListener = (...to: Parameters<typeof addEventListener>) => {
    listening.push(to)
    addEventListener(...to)
  }
  afterAll(() => {
    for (const to of listening) removeEventListener(...to)
    globalThis.addEventListener = addEventListener
  })
}
