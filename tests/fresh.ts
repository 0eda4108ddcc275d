import { afterAll, vi } from 'vitest'
import { patience } from './patience'

// Test files share their worker, but not the mall, the login or open pages.
vi.resetModules()
// Otherwise replaced functions, which Vitest remembers, would keep their file's pages and malls in memory.
afterAll(() => void vi.resetAllMocks())

const { waitFor } = vi
if (waitFor.name !== 'waitPatiently')
  vi.waitFor = function waitPatiently(check, options) {
    return waitFor(check, {
      timeout: patience(25_000),
      ...(typeof options === 'number' ? { timeout: options } : options),
    })
  }

if ('window' in globalThis) {
  // A phone that is closed may still send requests: they reach no server.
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
