import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { areaOf } from '../../src/page-table'
import type { PageTable } from '../../src/shell/stack'
import { open } from '../phone'

const areas = import.meta.glob<PageTable>('../../src/areas/*/pages.ts', { eager: true, import: 'default' })

it('knows the area of every address', () => {
  for (const [file, rows] of Object.entries(areas))
    for (const path of Object.keys(rows)) expect(file, path).toContain(`/${areaOf(path)}/`)
})

it('has a row for every address', () => {
  const addresses = [...readFileSync('src/shell/page-path.ts', 'utf8').matchAll(/'(.+)'/g)].map(match => match[1])
  const rows = Object.values(areas).flatMap(Object.keys)
  expect(addresses.filter(path => !rows.includes(path!))).toEqual([])
})

it.each(['constructor', 'pages/nowhere'])('opens %s, which is no page, and shows home with a message', async path => {
  const phone = await open(path, { isMissing: true })
  await phone.sees('页面不存在')
  await phone.rests()
  expect(phone.address()).toBe('/pages/index/index')
})

it.each([
  ['pages/user/recharge/type', '充值成功', '/pages/user/balance/list'],
  ['mch/red_packet/giftStatus?type=1', '转入成功', '/mch/red_packet/totalPacket'],
])('opens %s by a link, and shows the statement in place of "%s"', async (address, words, statement) => {
  const phone = await open(address)
  await phone.rests()
  expect(phone.address()).toBe(statement)
  expect(phone.text()).not.toContain(words)
  await (await open(address, { isHanded: true })).sees(words)
})
