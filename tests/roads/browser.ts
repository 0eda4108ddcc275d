import { mkdirSync } from 'node:fs'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, beforeAll } from 'vitest'
import { serve } from '../../mall/http'
import { findMember, logIn } from '../../mall/members'
import { findChromium } from '../../scripts/chromium.mjs'
import { patience } from '../patience'

let browser: Browser
let server: PreviewServer

export let home: string

/** Starts the built app with the demo mall behind it, and a browser, for the tests of one file. */
export function useBrowser(args: string[] = []) {
  beforeAll(async () => {
    server = await preview({
      build: { outDir: process.env.ORVANE_BUILT },
      preview: { port: 0, host: '127.0.0.1' },
      logLevel: 'warn',
      plugins: [
        { name: 'mall', configurePreviewServer: it => void it.middlewares.use((...call) => void serve(...call)) },
      ],
    })
    home = `http://127.0.0.1:${(server.httpServer.address() as { port: number }).port}/`
    browser = await chromium.launch({ executablePath: findChromium(), args })
  })
  afterAll(async () => {
    await browser?.close()
    await server?.close()
  })
}

export interface RealPhone extends Page {
  /** Keeps a picture of what the phone shows, for people to look at. */
  picture: (name: string) => Promise<void>
  /** What the page complained about. */
  errors: string[]
}

/** A fresh phone at an address of the app. */
export async function openPhone(address = '', context?: BrowserContext): Promise<RealPhone> {
  const owner =
    context ?? (await browser.newContext({ viewport: { width: 375, height: 812 }, hasTouch: true, locale: 'zh-CN' }))
  const page = (await owner.newPage()) as RealPhone
  page.setDefaultTimeout(patience(60_000))
  page.errors = []
  page.on('pageerror', error => page.errors.push(error.message))
  page.on('console', it => it.type() === 'error' && page.errors.push(`${it.text()} ${it.location().url}`))
  page.picture = async name => {
    mkdirSync('screenshots', { recursive: true })
    await page.waitForTimeout(400)
    await page.screenshot({ path: `screenshots/${name}.png` })
  }
  await page.goto(home + (address && `#/${address}`))
  return page
}

/** A phone in the hand of a member who is logged in. */
export async function phoneOf(mobile: string, address: string) {
  const phone = await openPhone()
  await phone.evaluate(token => localStorage.setItem('token', JSON.stringify(token)), logIn(findMember(mobile)!))
  await phone.goto(`${home}#/${address}`)
  // On a busy machine the home page is in front for a while yet.
  await phone.locator('.page-frame.covered').first().waitFor({ state: 'attached' })
  return phone
}

export async function payFromBalance(phone: RealPhone) {
  const front = phone.locator('.page-frame:not(.covered)')
  await front.getByText('余额支付').click()
  await front.getByRole('button', { name: '确认支付' }).click()
  for (const digit of '123456')
    await phone.locator('.password-keypad').getByRole('button', { name: digit, exact: true }).click()
}
