import { afterAll, vi } from 'vitest'

// Files share their worker, never a mall, a login or an open page.
vi.resetModules()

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
