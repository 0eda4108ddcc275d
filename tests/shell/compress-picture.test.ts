import { expect, it, vi } from 'vitest'
import { compress } from '../../src/shell/compress-picture'

/** The browser reads no picture. */
class Unreadable {
  onerror = () => {}
  set src(_: string) {
    queueMicrotask(() => this.onerror())
  }
}

it('sends a photo that the browser cannot draw without the place where it was taken', async () => {
  vi.stubGlobal('Image', Unreadable)
  const place = { big: [0x88, 0x25, 0, 4, 0, 0, 0, 1], little: [0x25, 0x88, 4, 0, 1, 0, 0, 0] }
  const photo = new File([new Uint8Array([1, ...place.big, 2, ...place.little, 3])], 'a.heic', { type: 'image/heic' })
  const sent = new Uint8Array(await (await compress(photo)).arrayBuffer())
  expect([...sent]).toEqual([1, 0, 0, 0, 4, 0, 0, 0, 1, 2, 0, 0, 4, 0, 1, 0, 0, 0, 3])
})
