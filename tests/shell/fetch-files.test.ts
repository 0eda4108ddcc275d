import { expect, it, vi } from 'vitest'
import { __vitePreload } from '../../src/shell/fetch-files'

it('imports a script only when all its files are loaded, since browsers do not retry a failed import', async () => {
  const lost = new Set(['http://phone/below.js'])
  vi.stubGlobal('fetch', async (url: string) => new Response('', { status: lost.has(url) ? 503 : 200 }))
  const load = vi.fn(async () => 'page')
  const open = () => __vitePreload(load, ['./page.js', './below.js'], 'http://phone/first.js')
  await expect(open()).rejects.toThrow('below.js')
  expect(load).not.toHaveBeenCalled()
  lost.clear()
  expect(await open()).toBe('page')
})
