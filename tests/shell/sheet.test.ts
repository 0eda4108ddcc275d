import { expect, it } from 'vitest'
import { type Component, h } from 'vue'
import Popup from '../../src/shell/Popup.vue'
import { openSheet } from '../../src/shell/sheet'
import { push } from '../../src/shell/stack'
import { usePage } from '../../src/shell/use-page'
import { open } from '../phone'

it('opens a sheet, which belongs to the page below', async () => {
  const phone = await open('pages/search/search')
  const Sheet: Component = {
    emits: ['answer'],
    setup(_, { emit }) {
      const { path } = usePage()
      return () => h(Popup, () => h('button', { onClick: () => emit('answer', path) }, '在哪里'))
    },
  }
  const answer = openSheet(() => Promise.resolve({ default: Sheet }), {})
  await phone.tap('在哪里')
  expect(await answer).toBe('pages/search/search')
  await phone.misses('在哪里')
})

it('leaves the page while a sheet loads, then it opens over no other page', async () => {
  const phone = await open('pages/search/search')
  let arrive: (sheet: { default: Component }) => void
  const answer = openSheet(() => new Promise<{ default: Component }>(done => (arrive = done)), {})
  await push('pages/cart/index')
  arrive!({ default: () => h(Popup, () => '太晚了') })
  expect(await answer).toBeUndefined()
  expect(phone.text()).not.toContain('太晚了')
})

const broken = () => {
  throw new Error('broken')
}
it.each<[string, Component]>([
  ['set up', { setup: broken }],
  ['drawn', { render: broken }],
])('opens a sheet that cannot be %s, shows a message and goes on', async (_, Sheet) => {
  const phone = await open('pages/search/search')
  expect(await openSheet(() => Promise.resolve({ default: Sheet }), {})).toBeUndefined()
  await phone.sees('出错啦~')
})
