import { spawn } from 'node:child_process'
import { rmSync } from 'node:fs'
import { expect, it, onTestFinished } from 'vitest'
import { openPhone, useBrowser } from './browser'

useBrowser()

/** Runs `npm start` as in a fresh copy of the project; resolves with the address that it prints. */
function start() {
  rmSync('.cache', { recursive: true, force: true })
  const { NODE_ENV: _, VITEST: __, ...env } = process.env
  // The developer may have a server running, too.
  const how = ['node_modules/vite/bin/vite.js', '--port', '0', '--bypass-lock']
  const server = spawn('node', how, { env: { ...env, NO_COLOR: '1' } })
  onTestFinished(() => void server.kill())
  let words = ''
  return new Promise<string>((resolve, reject) => {
    const hear = (text: Buffer) => {
      words += text
      const [address] = /http:\S+/.exec(words) ?? []
      if (address) resolve(address)
    }
    server.stdout.on('data', hear)
    server.stderr.on('data', hear)
    server.on('exit', () => reject(new Error(words)))
  })
}

it('starts as the README says, and a member logs in', async () => {
  const address = await start()
  const phone = await openPhone()
  // With a second copy of the page stack, some taps would change nothing on the screen.
  const copies = new Set<string>()
  phone.on('request', request => request.url().includes('/src/shell/stack.ts') && copies.add(request.url()))
  // The server prepares packages when the first pages ask for them.
  phone.setDefaultTimeout(90_000)
  await phone.goto(`${address}#/pages/public/login`)
  await phone.getByText('密码登录').click()
  await phone.getByPlaceholder('请输入您的手机号').fill('13800000001')
  await phone.getByPlaceholder('请输入账号密码').fill('123456')
  await phone.getByRole('checkbox').first().click()
  await phone.getByRole('button', { name: '登录', exact: true }).click()
  await phone.locator('.composed-page').waitFor()
  expect([...copies]).toHaveLength(1)
  expect(phone.errors).toEqual([])
})
