import { mkdirSync } from 'node:fs'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, afterEach, beforeAll } from 'vitest'
import { serve, serveSocket } from '../../mall/http'
import { findMember, logIn } from '../../mall/members'
import { patience } from '../patience'

let browser: Browser
let server: PreviewServer

export let home: string

/** Starts the built client, its demo mall and a browser for the tests of one file. */
export function useBrowser(args: string[] = []) {
  beforeAll(async () => {
    server = await preview({
      build: { outDir: process.env.ORVANE_BUILT },
      preview: { port: 0, host: '127.0.0.1' },
      logLevel: 'warn',
      plugins: [
        {
          name: 'mall',
          configurePreviewServer(it) {
            it.middlewares.use((...call) => void serve(...call))
            it.httpServer.on('upgrade', serveSocket)
          },
        },
      ],
    })
    home = `http://127.0.0.1:${(server.httpServer.address() as { port: number }).port}/`
    browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args })
  })
  afterEach(async () => {
    await Promise.all(browser.contexts().map(phone => phone.close()))
  })
  afterAll(async () => {
    await browser?.close()
    await server?.close()
  })
}

export interface RealPhone extends Page {
  /** Saves a screenshot in `screenshots`. */
  picture: (name: string) => Promise<void>
  /** The page's errors in the console. */
  errors: string[]
}

/** Opens a new phone at an address of the client. */
export async function openPhone(address = '', context?: BrowserContext): Promise<RealPhone> {
  const owner =
    context ?? (await browser.newContext({ viewport: { width: 375, height: 812 }, hasTouch: true, locale: 'zh-CN' }))
  const page = (await owner.newPage()) as RealPhone
  // Without a network the browser would call itself offline, but the demo mall is on this machine.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: true }))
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

/** Opens a new phone on which a member is logged in. */
export async function phoneOf(mobile: string, address: string) {
  const phone = await openPhone()
  await phone.evaluate(token => localStorage.setItem('token', JSON.stringify(token)), logIn(findMember(mobile)!))
  await phone.goto(`${home}#/${address}`)
  // On a busy machine the page takes a while to cover home.
  await phone.locator('.page-frame.covered').first().waitFor({ state: 'attached' })
  return phone
}

/** The page in front. */
export const front = (phone: RealPhone) => phone.locator('.page-frame:not(.covered)')

/** The first button with this name on the page in front. */
export const button = (phone: RealPhone, name: string | RegExp) => front(phone).getByRole('button', { name }).first()

export async function payFromBalance(phone: RealPhone) {
  await front(phone).getByText('余额支付').click()
  await front(phone).getByRole('button', { name: '确认支付' }).click()
  for (const digit of '123456')
    await phone.locator('.password-keypad').getByRole('button', { name: digit, exact: true }).click()
}

/** Adds the first address on the way to an order. */
export async function addAddress(phone: RealPhone, name: string, mobile: string) {
  const form = front(phone)
  await form.getByText('请添加收货地址').click()
  await form.getByPlaceholder('请输入收货人姓名').fill(name)
  await form.getByPlaceholder('请输入收货人手机号码').fill(mobile)
  await form.getByRole('button', { name: /请选择城市/ }).click()
  await phone.getByRole('button', { name: '确定' }).click()
  await form.getByPlaceholder('请输入详细的收货地址').fill('文三路 1 号')
  await form.getByRole('button', { name: '保存收货地址' }).click()
  await form.getByText('文三路 1 号').waitFor()
}
