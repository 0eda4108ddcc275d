import { expect, it } from 'vitest'
import { defaults } from '../../src/server/defaults'
import { orderId } from '../orders'
import { authorizationPage } from './build'
import { patience } from '../patience'
import { home, openPhone, payFromBalance, phoneOf, type RealPhone, useBrowser } from './browser'

useBrowser()

const front = (phone: RealPhone) => phone.locator('.page-frame:not(.covered)')
const member = '13800000001'

it('names the accounts of a transfer itself', async () => {
  const phone = await phoneOf(member, 'protect/friend/transfer?user_id=2&title=退款')
  await front(phone).getByRole('radio').nth(1).waitFor()
  expect(await front(phone).textContent()).toContain('储值宝')
  expect(await front(phone).textContent()).not.toContain('退款')
  await phone.picture('link-transfer')
  // Anew, as who taps a link elsewhere.
  await phone.goto('about:blank')
  await phone.goto(`${home}#/protect/friend/transfer?user_id=2&title=退款`)
  await front(phone).getByRole('radio').nth(1).waitFor()
  expect(await front(phone).textContent()).not.toContain('退款')
})

it('fills in no card', async () => {
  const card = { id: 1, payer_name: '某某', bank: '某某银行', bank_card_no: '6222020200112020' }
  const phone = await phoneOf(member, `plugins4/tbk/add-cards?item=${encodeURIComponent(JSON.stringify(card))}`)
  const name = front(phone).getByPlaceholder('请输入开户姓名')
  await name.waitFor()
  expect(await name.inputValue()).toBe('')
  await phone.picture('link-card')
})

it('goes to the orders after a payment', async () => {
  const next = encodeURIComponent('/pages/index/webView?url=https://foreign.invalid&title=支付失败')
  const phone = await phoneOf(member, `pages/order/pay?orderId=${orderId(member, 2)}&jump_url=${next}`)
  await payFromBalance(phone)
  await phone.waitForURL(/pages\/order\/list/)
  await phone.picture('link-paid')
})

it('shows no sum that the mall has not said', async () => {
  const fee = encodeURIComponent('{"order_no":"PK1","money":"0.01"}')
  const phone = await phoneOf(member, `plugins2/pk/pay?createData=${fee}`)
  await front(phone).getByText('请从活动首页重新报名').waitFor()
  expect(await front(phone).textContent()).not.toContain('0.01')
})

it('takes a login code only by the way that it has sent the member', async () => {
  const phone = await openPhone()
  const context = await phone.context().browser()!.newContext({ userAgent: 'MicroMessenger' })
  await context.route(`${authorizationPage}**`, route => route.fulfill({ contentType: 'text/html', body: 'asked' }))
  const codes: (string | null)[] = []
  context.on('request', request => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith(defaults.wxLogin.path)) codes.push(searchParams.get('code'))
  })
  // The client leaves at once for a code of its own.
  const visitor = await context.newPage()
  for (const code of ['', '?code=theirs']) {
    await visitor.goto(`${home}${code}#/pages/public/login`).catch(() => {})
    await visitor.waitForURL(`${authorizationPage}**`)
  }
  expect(codes).toEqual([])
  const back = new URL(new URL(visitor.url()).searchParams.get('redirect_uri')!)
  back.searchParams.set('code', 'own')
  await visitor.goto(back.href)
  await expect.poll(() => codes, { timeout: patience(60_000) }).toEqual(['own'])
})

it('keeps what its own pages have said through a reload, back and forward, and lets no link say it', async () => {
  const phone = await phoneOf(member, 'protect/balance_royal/index')
  await front(phone).getByRole('button', { name: '转入', exact: true }).click()
  await front(phone).getByText('储值宝转入').first().waitFor()
  await phone.reload()
  await front(phone).getByText('储值宝转入').first().waitFor()
  await phone.goBack()
  await front(phone).getByText('储值宝转入').first().waitFor({ state: 'hidden' })
  await phone.goForward()
  await front(phone).getByText('储值宝转入').first().waitFor()
  const link = phone.url()
  expect(decodeURIComponent(link)).toContain('title=储值宝')
  await phone.goto('about:blank')
  await phone.goto(link)
  await front(phone).getByRole('button', { name: '确认转入' }).waitFor()
  expect(await front(phone).textContent()).not.toContain('储值宝转入')
})
