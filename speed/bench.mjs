// npm run speed [-- rounds]
// Measures the built client and a hand-written page with the same content and data, in turns, in one Chromium at a quarter
// of the processor's speed. Prints the medians, and the client's as ratios to the hand-written page.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { findChromium } from '../scripts/chromium.mjs'
import { serve } from './server.mjs'

const rounds = Number(process.argv[2] ?? 5)

const pages = {
  plain: { home: '/plain/', list: '/plain/#1000', card: '.card', goods: 'h1', next: '.more .card' },
  app: {
    home: '/',
    list: '/#/pages/diy/diy?id=1000',
    card: '.goods-block button',
    goods: '.goods-title',
    next: '.goods-grid > button',
  },
}

// The demo mall, whatever this machine's settings say.
for (const name of Object.keys(process.env)) if (name.startsWith('MALL_')) delete process.env[name]
process.env.MALL_API_ROOT = ''
process.env.MALL_ID = '1'
const folder = mkdtempSync(join(tmpdir(), 'orvane-'))
process.env.NODE_ENV = 'production'
await build({ envDir: false, build: { outDir: folder, emptyOutDir: true }, logLevel: 'warn' })
const server = await serve(folder)
const browser = await chromium.launch({ executablePath: findChromium(), args: [server.trust] })
const rest = ms => new Promise(done => setTimeout(done, ms))

async function open(address, context) {
  const page = await context.newPage()
  await page.addInitScript({ path: join(import.meta.dirname, 'probe.js') })
  const chrome = await context.newCDPSession(page)
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.goto(server.origin + address, { waitUntil: 'commit' })
  return { page, chrome }
}

/** The working time of the page's main thread so far, in milliseconds. Frame times would depend on the machine's load. */
async function mainThread(chrome) {
  const { metrics } = await chrome.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
}

async function tapTo(page, from, to) {
  await page.evaluate(selector => bench.expectNew(selector), to)
  const { x, y } = await page.evaluate(selector => bench.where(selector), from)
  await page.touchscreen.tap(x, y)
  return page.evaluate(() => bench.done)
}

async function visit({ home, list, card, goods, next }) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
  })
  try {
    const { page, chrome } = await open(home, context)
    const stands = await page.evaluate(([selector, count]) => bench.cards(selector, count), [card, 40])
    await rest(1500)
    await page.evaluate(selector => bench.where(selector), card)
    await rest(200)
    await page.evaluate(selector => bench.remember(selector), card)
    const toGoods = await tapTo(page, card, goods)
    await rest(600)
    const back = await page.evaluate(() => bench.goBack())
    await rest(600)
    await tapTo(page, card, goods)
    for (let open = 2; open < 20; open++) {
      await rest(500)
      await tapTo(page, next, goods)
    }
    await rest(300)
    await chrome.send('HeapProfiler.collectGarbage')
    const { usedSize } = await chrome.send('Runtime.getHeapUsage')
    await page.close()

    const long = await open(list, context)
    const many = await long.page.evaluate(([selector, count]) => bench.cards(selector, count), [card, 1000])
    await rest(1000)
    await long.chrome.send('Performance.enable', { timeDomain: 'threadTicks' })
    const before = await mainThread(long.chrome)
    await long.chrome.send('Input.synthesizeScrollGesture', {
      x: 180,
      y: 500,
      yDistance: -15_000,
      speed: 5000,
      gestureSourceType: 'mouse',
      preventFling: true,
    })
    const scrolling = (await mainThread(long.chrome)) - before
    return [stands.kB, stands.ms, toGoods, back, many.ms, scrolling, usedSize / 2 ** 20]
  } finally {
    await context.close()
  }
}

const names = [
  'document, script and CSS until home (kB)',
  'home painted (ms)',
  'first tap to the goods page (ms)',
  'back to home (ms)',
  '1,000 goods painted (ms)',
  'main thread while scrolling (ms)',
  'memory with 20 pages open (MB)',
]
const median = list => list.toSorted((a, b) => a - b)[Math.floor(list.length / 2)]

try {
  for (const page of Object.values(pages)) await visit(page) // fonts and caches of the browser itself
  const results = { plain: [], app: [] }
  for (let round = 0; round < rounds; round++)
    for (const name of round % 2 ? ['app', 'plain'] : ['plain', 'app']) results[name].push(await visit(pages[name]))
  console.log(`| median of ${rounds} | hand-written | app | ratio |\n|---|--:|--:|--:|`)
  names.forEach((name, at) => {
    const of = page => results[page].map(figures => figures[at])
    // Compared within each round: the machine's speed changes over time.
    const ratio = median(of('app').map((value, round) => value / of('plain')[round]))
    console.log(
      `| ${name} | ${median(of('plain')).toFixed(1)} | ${median(of('app')).toFixed(1)} | ${ratio.toFixed(1)} |`,
    )
  })
} finally {
  await browser.close()
  await server.close()
  rmSync(folder, { recursive: true, force: true })
}
