import { expect, it } from 'vitest'
import { identityApi } from '../../src/server/identity'
import { orderId } from '../orders'
import { patience } from '../patience'
import { front, home, openPhone, payFromBalance, phoneOf, useBrowser } from './browser'
import { authorizationPage } from './build'

useBrowser()

const member = '13800000001'

it("opens a transfer with a title in the link, and shows the client's own", async () => {
  const phone = await phoneOf(member, 'protect/friend/transfer?user_id=2&title=退款')
  await front(phone).getByRole('button', { name: '选择方式' }).waitFor()
  expect(await front(phone).textContent()).not.toContain('退款')
  await phone.picture('link-transfer')
  // Opened from another site.
  await phone.goto('about:blank')
  await phone.goto(`${home}#/protect/friend/transfer?user_id=2&title=退款`)
  await front(phone).getByRole('button', { name: '选择方式' }).waitFor()
  expect(await front(phone).textContent()).not.toContain('退款')
})

it('opens the form for a card with a card in the link, and fills in nothing', async () => {
  const card = { id: 1, payer_name: '某某', bank: '某某银行', bank_card_no: '6222020200112020' }
  const phone = await phoneOf(member, `plugins4/tbk/add-cards?item=${encodeURIComponent(JSON.stringify(card))}`)
  const name = front(phone).getByPlaceholder('请输入开户姓名')
  await name.waitFor()
  expect(await name.inputValue()).toBe('')
  await phone.picture('link-card')
})

it('pays with another next page in the link, and goes to the orders', async () => {
  const next = encodeURIComponent('/pages/index/webView?url=https://foreign.invalid&title=支付失败')
  const phone = await phoneOf(member, `pages/order/pay?orderId=${orderId(member, 2)}&jump_url=${next}`)
  await payFromBalance(phone)
  await phone.waitForURL(/pages\/order\/list/)
  await phone.picture('link-paid')
})

it('opens a payment with a sum in the link, and does not show it', async () => {
  const fee = encodeURIComponent('{"order_no":"PK1","money":"0.01"}')
  const phone = await phoneOf(member, `plugins2/pk/pay?createData=${fee}`)
  await front(phone).getByText('请从活动首页重新报名').waitFor()
  expect(await front(phone).textContent()).not.toContain('0.01')
})

it('logs in with a code only after it has sent the visitor for one, and knows the page to return to', async () => {
  const phone = await openPhone()
  const context = await phone.context().browser()!.newContext({ userAgent: 'MicroMessenger' })
  await context.route(`${authorizationPage}**`, route => route.fulfill({ contentType: 'text/html', body: 'asked' }))
  const codes: (string | null)[] = []
  context.on('request', request => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith(identityApi.messagingAppLogin.path)) codes.push(searchParams.get('code'))
  })
  const visitor = await context.newPage()
  await visitor.goto(`${home}#/pages/user/index`)
  await visitor.getByText('点击登录/注册').click()
  await visitor.waitForURL(`${authorizationPage}**`)
  // The client goes to the login page at once.
  await visitor.goto(`${home}?code=theirs#/pages/public/login`).catch(() => {})
  await visitor.waitForURL(`${authorizationPage}**`)
  expect(codes).toEqual([])
  const back = new URL(new URL(visitor.url()).searchParams.get('redirect_uri')!)
  back.searchParams.set('code', 'own')
  await visitor.goto(back.href)
  await expect.poll(() => codes, { timeout: patience(60_000) }).toEqual(['own'])
  expect(await visitor.evaluate(() => sessionStorage.shareUrl)).toContain('pages/user/index')
})

it('keeps a title of its own through a reload, back and forward, but takes none from a link', async () => {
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
