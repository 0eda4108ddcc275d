import { closeToast } from 'vant'
import { expect, it, vi } from 'vitest'
import { merchants } from '../../mall/merchants'
import type { PagePath } from '../../src/shell/page-path'
import { pageTable } from '../../src/shell/stack'
import { inOtherWords, open } from '../phone'
import { addressOf, isDesk, paths } from './addresses'

/** Pages that rightly show an alert: their address alone doesn't say what to pay, buy or show, or where the member is. */
const alerting: PagePath[] = [
  'mch/appointment/order/sub',
  'mch/appointment/submit',
  'mch/group-buy/submit',
  'mch/o2o/cash/index',
  'mch/o2o/goods/index',
  'mch/o2o/index',
  'mch/o2o/order/sub',
  'mch/o2o/write-off/blank',
  'mch/picture/label',
  'mch/scratch/exchangeGood',
  'pages/order/submit',
  'plugins/business-card/message/detail',
  'plugins/luckyGroup/order/confirm',
  'plugins2/bargain/submit',
  'plugins2/gongge/exchangeGood',
  'plugins2/pk/pay',
]

/** Pages whose records show sums or the progress of a group, which may be 0. */
const summing: PagePath[] = [
  'mch/dividend/serviceShop/index',
  'plugins/luckyGroup/group/clouds_list',
  'plugins/luckyGroup/group/index',
  'plugins/luckyGroup/tuiguang/index',
]

/** Pages that search without the mall: in a list of their own, or samples. */
const searchingAlone: PagePath[] = [
  'live/pages/live_shop/index',
  'mch/o2o/selectCity/index',
  'mch/o2o/shipAddress/index',
]

const manners = ['words', 'nulls'] as const

/** How the page is opened: with a merchant's login if it needs one, and from another page if no link may open it. */
const wayTo = (path: PagePath) => ({
  desk: isDesk(path) ? merchants[0] : undefined,
  isHanded: Boolean(pageTable[path]!.window.proof),
})

/** The page's text once it no longer changes, for each manner in which the mall writes its replies. */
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
        // A message that disappears could be in one of the two texts only.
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
 * Opens one share of all addresses, counted from 0, as a member: test files run in parallel. Nothing may be refused or
 * broken, the text must be the same however the mall writes its replies, with the mall's own words, and a searched word
 * must reach the mall.
 */
export function openEveryPage(share: number, shares: number) {
  it.each(paths.filter((_, at) => at % shares === share))('%s opens', async path => {
    const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
    // Time stands still between the two readings.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now())
    let texts = await read(path, 20)
    // A part may have been drawn later in one of them.
    if (new Set(texts).size > 1) texts = await read(path, 700)
    expect(texts).toEqual(manners.map(() => texts[0]))
    expect(texts[0]).not.toMatch(/￥|满0(\.0+)?[元减]/)
    if (!alerting.includes(path)) expect(document.querySelector('.phone [role=alert]')?.textContent).toBeUndefined()
    const bare = await open(addressOf(path), { ...wayTo(path), manner: 'bare' })
    await bare.rests()
    expect(bare.text()).not.toMatch(/undefined|NaN|\bnull\b|Invalid Date|出错啦/)
    // An unknown price or gain must not be shown as 0. Sums may be 0.
    const records = summing.includes(path) ? [] : document.querySelectorAll('.phone :is(article, .ledger-row)')
    for (const { textContent } of records)
      expect(textContent).not.toMatch(/(?<!\d)[¥+-] ?0(?!\d)|(?<![\d.])0(\.0+)?(元|折|km|%)/)
    const searchField = searchingAlone.includes(path) ? undefined : bare.top.querySelector('input[type=search]')
    if (searchField) {
      await bare.user.type(searchField, '寻物{Enter}')
      await vi.waitFor(() => expect(bare.calls.flatMap(({ ask }) => Object.values(ask))).toContain('寻物'))
    }
    expect(errors.mock.calls).toEqual([])
  })
}
