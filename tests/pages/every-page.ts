import { expect, it, vi } from 'vitest'
import { formatAddress } from '../../src/shell/address'
import type { PagePath } from '../../src/shell/page-path'
import { fetchAllRows } from '../../src/shell/page-table'
import { pageTable } from '../../src/shell/stack'
import { open } from '../phone'

await fetchAllRows()

/** Every id that a page may read from its query; each kind of record has one with id 1. */
const sources = import.meta.glob<string>('../../src/**/*.{vue,ts}', { eager: true, query: '?raw', import: 'default' })
const ids = new Set(
  Object.values(sources).flatMap(text => [...text.matchAll(/\bquery\.(\w*?[iI]d)\b/g)].map(match => match[1]!)),
)
ids.delete('pid')

/** Opens one share of all addresses as a member would: the page must come to rest with nothing refused or broken. */
export function openEveryPage(share: number, shares: number) {
  const paths = (Object.keys(pageTable) as PagePath[]).filter((_, at) => at % shares === share)
  it.each(paths)('%s opens', async path => {
    const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
    const phone = await open(formatAddress(path, Object.fromEntries([...ids].map(id => [id, 1]))))
    await phone.rests()
    expect(errors.mock.calls).toEqual([])
    expect(phone.refusals).toEqual([])
    errors.mockRestore()
  })
}
