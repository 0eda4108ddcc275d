import { expect, it } from 'vitest'
import { open } from './phone'

it('opens a page', async () => {
  const phone = await open('pages/index/index')
  await phone.sees('test')
  expect(phone.address()).toBe('/pages/index/index')
})
