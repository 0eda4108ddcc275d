import { expect, it } from 'vitest'
import { leftTab } from '../../src/shell/storage'
import { open } from '../phone'

it('keeps what another tab had stored, however often this one starts again', async () => {
  const phone = await open('pages/cat/cat')
  leftTab.set({ 1: {} })
  for (let times = 0; times < 3; times++) await phone.leaveAndReload()
  expect(leftTab.get()).toHaveProperty('1')
})
