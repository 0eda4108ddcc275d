import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import type { MallConfig } from '../../src/server/mall'
import { open } from '../phone'

const blue = { navBg: '#1D4ED8', navCol: '#FFFFFF' }
const picture = { imgUrl: 'https://mall.example/head.webp' }

it.each<[what: string, colours: MallConfig['global_color'], bar: string[], head: RegExp]>([
  ['none', {}, ['', ''], /^$/],
  ['a dark bar, which the head goes on with', blue, ['#1D4ED8', '#FFFFFF'], /^#1D4ED8$/i],
  ['a light bar, with a head of its own below', { navBg: '#FFF3D6', navCol: '#7A3B00' }, ['#FFF3D6', '#7A3B00'], /^$/],
  ['a picture behind the head', { ...blue, ...picture }, ['#1D4ED8', '#FFFFFF'], /head\.webp/],
  ['half of the two colours counts as none', { navBg: '#000000' }, ['', ''], /^$/],
])("programmes' pages in the mall's own colours: %s", async (_, global_color, bar, head) => {
  const phone = await open('plugins/extensions/dealer/index')
  await phone.setMall(mall => (mall.global_color = global_color))
  await nextTick()
  const { style } = document.documentElement
  expect(['--mall-bar', '--mall-bar-ink'].map(name => style.getPropertyValue(name))).toEqual(bar)
  expect(document.querySelector('.branded')).not.toBeNull()
  expect(document.querySelector<HTMLElement>('.person-head')!.style.background).toMatch(head)
})
