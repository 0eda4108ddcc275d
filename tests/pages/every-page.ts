import { closeToast } from 'vant'
import { expect, it, vi } from 'vitest'
import { merchants } from '../../mall/merchants'
import type { PagePath } from '../../src/shell/page-path'
import { pageTable } from '../../src/shell/stack'
import { inOtherWords, open } from '../phone'
import { addressOf, isDesk, paths } from './addresses'

/** Here an alert is the page: nobody has said what is to be paid, bought or shown, or it has just been done. */
const alerting: PagePath[] = [
  'mch/appointment/order/sub',
  'mch/appointment/submit',
  'mch/group-buy/submit',
  'mch/o2o/cash/index',
  'mch/o2o/order/sub',
  'mch/o2o/write-off/blank',
  'mch/picture/label',
  'mch/scratch/exchangeGood',
  'pages/order/submit',
  'plugins/luckyGroup/order/confirm',
  'plugins2/bargain/submit',
  'plugins2/gongge/exchangeGood',
  'plugins2/pk/pay',
]

/** Each record is a sum over all that somebody has paid: nothing yet. */
const summing: PagePath[] = ['plugins/luckyGroup/tuiguang/index']

const manners = ['words', 'nulls'] as const

/** How a member comes to it, at the merchant's desk if need be. What says that something was done, no link opens. */
const wayTo = (path: PagePath) => ({
  desk: isDesk(path) ? merchants[0] : undefined,
  isHanded: Boolean(pageTable[path]!.window.proof),
})

/** What stands on a page once it has changed nothing for some time, in each manner of the mall. */
async function read(path: PagePath, interval: number) {
  const texts: string[] = []
  for (const manner of manners) {
    const phone = await open(addressOf(path), { ...wayTo(path), manner })
    await phone.rests()
    await vi.dynamicImportSettled()
    let text = ''
    await vi.waitFor(
      () => {
        const before = text
        // A word that leaves by itself would be there in one reading only.
        if (alerting.includes(path)) closeToast(true)
        text = phone.text()
        expect(text).toBe(before)
      },
      { interval },
    )
    expect(phone.refusals).toEqual([])
    texts.push(manner === 'words' ? text : inOtherWords(text))
  }
  return texts
}

/**
 * Opens one share of all addresses as a member would: the page must come to rest with nothing refused or broken,
 * and read the same however the mall writes its replies, in the mall's own words.
 */
export function openEveryPage(share: number, shares: number) {
  it.each(paths.filter((_, at) => at % shares === share))('%s opens', async path => {
    const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
    // No clock runs between the looks.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now())
    let texts = await read(path, 20)
    // Some pages show a part later than others do.
    if (new Set(texts).size > 1) texts = await read(path, 700)
    expect(texts).toEqual(manners.map(() => texts[0]))
    expect(texts[0]).not.toMatch(/￥|满0(\.0+)?[可元减]/)
    if (!alerting.includes(path)) expect(document.querySelector('.phone [role=alert]')?.textContent).toBeUndefined()
    const bare = await open(addressOf(path), { ...wayTo(path), manner: 'bare' })
    await bare.rests()
    expect(bare.text()).not.toMatch(/undefined|NaN|\bnull\b|Invalid Date|出错啦/)
    // What one thing costs or brings is unknown, not 0; sums over all of them may be.
    const records = summing.includes(path) ? [] : document.querySelectorAll('.phone :is(article, .ledger-row)')
    for (const { textContent } of records)
      expect(textContent).not.toMatch(/(?<!\d)[¥+-] ?0(?!\d)|(?<![\d.])0(\.0+)?(元|折|km|%)/)
    expect(errors.mock.calls).toEqual([])
  })
}
