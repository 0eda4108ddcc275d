import { expect, it, vi } from 'vitest'
import { members } from '../../mall/members'
import { showCode } from '../../mall/merchant/e-coupons'
import { merchants } from '../../mall/merchants'
import { formatAddress } from '../../src/shell/address'
import type { PagePath } from '../../src/shell/page-path'
import { fetchAllRows } from '../../src/shell/page-table'
import { pageTable } from '../../src/shell/stack'
import { open } from '../phone'
import { orderId } from '../orders'

await fetchAllRows()

/** Every id that a page may read from its query; each kind of record has one with id 1. */
const sources = import.meta.glob<string>('../../src/**/*.{vue,ts}', { eager: true, query: '?raw', import: 'default' })
const ids = new Set(
  Object.values(sources).flatMap(text => [...text.matchAll(/\bquery\.(\w*?[iI]d)\b/g)].map(match => match[1]!)),
)
ids.delete('pid')

/** Here an alert is the page: nobody has said what is to be paid, bought or shown, or it has just been done. */
const alerting: PagePath[] = [
  'mch/appointment/order/sub',
  'mch/appointment/submit',
  'mch/group-buy/submit',
  'mch/o2o/cash/index',
  'mch/o2o/order/sub',
  'mch/o2o/write-off/blank',
  'pages/order/submit',
]

/** Each look takes a code that nobody has used. */
const freshCode = { code: () => showCode(members[0]!, 3) }

/** Where the order with the id 1 is of the wrong kind, or the page wants more than an id. */
const others: Partial<Record<PagePath, Record<string, number | (() => string)>>> = {
  'mch/appointment/goods/detail': { proId: 881, appointment: 123 },
  'mch/appointment/order/detail': { orderId: orderId('13800000001', 7) },
  'mch/appointment/order/new-detail': { orderId: orderId('13800000001', 7) },
  'mch/appointment/submit': { goods_id: 881 },
  'mch/group-buy/detail': { goods_id: 2 },
  'mch/group-buy/good': { proId: 2 },
  'mch/group-buy/pay': { orderId: orderId('13800000001', 2) },
  'mch/merchant/business/orderDetail': { id: orderId('13800000001', 3) },
  'mch/e_coupon/approval': freshCode,
  'mch/o2o/write-off/blank': freshCode,
  'mch/o2o/good-shop/category-store': { c_id: 1 },
  'mch/o2o/order/detail': { orderId: orderId('13800000001', 9) },
  'pages/order/pay': { orderId: orderId('13800000001', 2) },
}

const manners = [undefined, 'texts', 'nulls'] as const

/** What stands on a page once it has changed nothing for some time, in each manner of the mall. */
async function read(address: () => string, interval: number) {
  const desk = address().includes('mch/merchant/business/') ? merchants[0] : undefined
  const texts: string[] = []
  for (const manner of manners) {
    const phone = await open(address(), { desk, manner })
    await phone.rests()
    await vi.dynamicImportSettled()
    let text = ''
    await vi.waitFor(
      () => {
        const before = text
        text = phone.text()
        expect(text).toBe(before)
      },
      { interval, timeout: 10_000 },
    )
    expect(phone.refusals).toEqual([])
    texts.push(text)
  }
  return texts
}

/**
 * Opens one share of all addresses as a member would: the page must come to rest with nothing refused or broken,
 * and read the same however the mall writes its replies.
 */
export function openEveryPage(share: number, shares: number) {
  const paths = (Object.keys(pageTable) as PagePath[]).filter((_, at) => at % shares === share)
  it.each(paths)('%s opens', async path => {
    const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
    // No clock runs between the looks.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now())
    const address = () => {
      const own = Object.entries(others[path] ?? {}).map(([key, of]) => [key, typeof of === 'number' ? of : of()])
      return formatAddress(path, { ...Object.fromEntries([...ids].map(id => [id, 1])), ...Object.fromEntries(own) })
    }
    let texts = await read(address, 20)
    // Some pages show a part later than others do.
    if (new Set(texts).size > 1) texts = await read(address, 700)
    expect(texts).toEqual(manners.map(() => texts[0]))
    if (!alerting.includes(path)) expect(document.querySelector('.phone [role=alert]')?.textContent).toBeUndefined()
    expect(errors.mock.calls).toEqual([])
  })
}
