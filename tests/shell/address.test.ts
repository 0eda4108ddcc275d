import { expect, it } from 'vitest'
import { asQuery, formatAddress, isPublic, parseAddress, withoutTrailingText } from '@/shell/address'

it.each([
  ['/pages/goods/detail?proId=5&pid=7', '', 'pages/goods/detail', { proId: '5', pid: '7' }],
  ['./logistics/index?id=1', 'pages/order/detail', 'pages/order/logistics/index', { id: '1' }],
  ['../order/order', 'plugins3/Solitaire/details/details', 'plugins3/Solitaire/order/order', {}],
  // Old links have a whole address as a value.
  ['/pages/order/pay?jump_url=/a/b?x=1', '', 'pages/order/pay', { jump_url: '/a/b?x=1' }],
  // Values are decoded once; those that can't be decoded stay.
  ['/pages/goods/list?searchKey=A%26B%2525&a=100%', '', 'pages/goods/list', { searchKey: 'A&B%25', a: '100%' }],
  ['pages/cat/cat?', '', 'pages/cat/cat', {}],
  ['/pages/cat/cat?flag&=x', '', 'pages/cat/cat', { flag: '' }],
])('reads the address %s', (text, from, path, query) => {
  expect(parseAddress(text, from)).toEqual({ path, query })
})

it('writes values into an address and reads the same ones', () => {
  const values = {
    word: '羽绒&服=100%?#',
    url: 'https://a.b/c?d=1&e=2',
    id: 7,
    flag: false,
    none: undefined,
    nil: null,
  }
  expect(parseAddress(formatAddress('pages/search/search', values)).query).toEqual(asQuery(values))
  expect(asQuery(values)).toEqual({ word: '羽绒&服=100%?#', url: 'https://a.b/c?d=1&e=2', id: '7', flag: 'false' })
})

it.each([
  ['proId', '5', true],
  ['status', '-1', true],
  ['cardNum', '6222020200112233', false],
  ['mobile', '13800000001', false],
  ['token', 'a1b2', false],
  ['name', '林小满', false],
  ['searchKey', '羽绒服', true],
])('shows %s=%s in the browser: %s', (key, value, shown) => {
  expect(isPublic(key, value, ['searchKey'])).toBe(shown)
})

it.each([
  ['3快来看看', '3'],
  ['3 👍', '3'],
  ['3?from=timeline', '3'],
  ['2026-12-29', '2026-12-29'],
  ['5,2', '5,2'],
])('reads a value of a link with words behind it, %s, as %s', (value, id) => {
  expect(withoutTrailingText(value)).toBe(id)
})
