// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import type { AxeResults, ElementContext, RunOptions } from 'axe-core'
import { expect, it } from 'vitest'
import { findMember, logIn } from '../../mall/members'
import { merchants, openDesk } from '../../mall/merchants'
import type { PagePath } from '../../src/shell/page-path'
import { addressOf, paths } from '../pages/addresses'
import { patience } from '../patience'
import { home, openPhone, useBrowser } from './browser'

useBrowser()

const axe = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** Finds what is hard to use: by the rules of axe, and targets smaller than a thumb. */
async function findBarriers() {
  // Text that is still fading in would count as too pale.
  for (const one of document.getAnimations()) if (one.effect?.getTiming().iterations !== Infinity) one.finish()
  const { run } = (
    window as unknown as { axe: { run: (where: ElementContext, how: RunOptions) => Promise<AxeResults> } }
  ).axe
  const { violations } = await run({ exclude: ['.covered'] }, { preload: false, resultTypes: ['violations'] })
  const small = [
    ...document.querySelectorAll<HTMLElement>(
      '.phone :is(button, a, [role=tab], [role=checkbox], [role=radio], [role=switch])',
    ),
  ].filter(one => {
    const { width, height } = one.getBoundingClientRect()
    if (!width || one.closest('.rich-text, .covered, [inert], .leaflet-container')) return false
    const after = getComputedStyle(one, '::after')
    const grown = after.position === 'absolute' && after.content !== 'none'
    const w = Math.max(width, grown ? parseFloat(after.width) : 0)
    const h = Math.max(height, grown ? parseFloat(after.height) : 0)
    return w < 43 || h < 43
  })
  // The mall's own colours of the chains, contests, rebates and donations, with white.
  const given = /#(02c05c|ee463a|ef5d1e|ff4241)/
  return [
    ...violations.flatMap(({ id, nodes }) =>
      nodes.filter(({ any }) => !given.test(JSON.stringify(any))).map(({ html }) => `${id}: ${html}`),
    ),
    ...small.map(one => `small: ${Math.round(one.offsetWidth)} x ${Math.round(one.offsetHeight)} ${one.outerHTML}`),
  ].map(text => text.slice(0, 240))
}

it('opens every page, and finds no pale text, nameless button or small target', { timeout: 3_600_000 }, async () => {
  const kept = {
    token: logIn(findMember('13800000001')!),
    'admin-token': openDesk(merchants[0]!),
    'mch-id': merchants[0]!.id,
  }
  const waiting = [...paths]
  const barriers: Record<string, string[]> = {}

  async function look() {
    const phone = await openPhone()
    await phone.emulateMedia({ reducedMotion: 'reduce' })
    await phone.evaluate(values => {
      for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
    }, kept)
    let underWay = 0
    phone.on('request', () => underWay++)
    for (const end of ['requestfinished', 'requestfailed'] as const)
      phone.on(end as 'requestfinished', () => underWay--)
    /** Opens eight pages on each phone before it starts anew: that is quicker than a start for each. */
    async function findOn(path: PagePath, step: number) {
      if (step % 8 === 0) {
        await phone.goto(`${home}?${step}#${addressOf(path)}`)
        // The 0 keeps the script's last value from being returned.
        await phone.evaluate(`${axe};0`)
      } else
        await phone.evaluate(address => {
          document.querySelector('.page-frame:not(.covered)')!.classList.add('seen')
          location.hash = address
        }, addressOf(path))
      // The page shows itself whether a part of it is still loading.
      const rests = () =>
        phone.evaluate(() => {
          const page = document.querySelector('.page-frame:not(.covered, .seen) .scroller')
          return (
            Boolean(page?.childElementCount) &&
            !page!.querySelector('.fetching, [aria-busy=true], [aria-label=加载中], .van-loading')
          )
        })
      for (let quiet = 0; quiet < 2;) {
        await phone.waitForTimeout(50)
        quiet = underWay <= 0 && (await rests()) ? quiet + 1 : 0
      }
      // A button that appears while axe looks counts as nameless, so a second look decides.
      return (await phone.evaluate(findBarriers)).length ? phone.evaluate(findBarriers) : []
    }

    for (let path = waiting.pop(), step = 0; path; path = waiting.pop(), step++) {
      let timer: NodeJS.Timeout | undefined
      const hangs = new Promise<never>((_, fail) => {
        timer = setTimeout(() => fail(new Error('it goes on loading')), patience(30_000))
      })
      const found = await Promise.race([findOn(path, step), hangs]).catch((cause: unknown) => {
        throw new Error(`${path} doesn't open; so far: ${JSON.stringify(barriers)}`, { cause })
      })
      clearTimeout(timer)
      if (found.length) barriers[path] = found
    }
  }
  await Promise.all(Array.from({ length: 8 }, look))
  expect(barriers).toEqual({})
})
