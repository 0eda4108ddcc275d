import { afterAll, vi } from 'vitest'
import { patience } from './patience'

// Files share their worker, never a mall, a login or an open page.
vi.resetModules()

const { waitFor } = vi
if (waitFor.name !== 'waitPatiently')
  vi.waitFor = function waitPatiently(check, options) {
    return waitFor(check, {
      timeout: patience(25_000),
      ...(typeof options === 'number' ? { timeout: options } : options),
    })
  }

if ('window' in globalThis) {
  // What a phone still asks when it is closed reaches nobody, whatever runs on this machine.
  globalThis.fetch = () => new Promise(() => {})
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
