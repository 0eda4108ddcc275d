import { expect, it } from 'vitest'
import { announcePayment } from '../../mall/announcements'
import { findMember } from '../../mall/members'
import { patience } from '../patience'
import { button, front, home, openPhone, phoneOf, type RealPhone, useBrowser } from './browser'

// As on an iPhone, each player needs a tap before it may start by itself.
useBrowser(['--autoplay-policy=user-gesture-required'])

const scrollTop = (phone: RealPhone) =>
  phone.evaluate(() => Math.round(document.querySelector('.page-frame:not(.covered) > .scroller')!.scrollTop))
/** A product far down on the home page. The first ones are group offers. */
const someGoods = (phone: RealPhone) => phone.locator('.goods-block button').nth(14)
/** Opens it once the page is complete: parts that are drawn above would move it. */
async function openGoods(phone: RealPhone) {
  await someGoods(phone).scrollIntoViewIfNeeded()
  await phone.waitForTimeout(700)
  await someGoods(phone).click()
}

it('goes back in several ways, and finds scroll position and typed text as they were', async () => {
  const phone = await openPhone()
  await someGoods(phone).scrollIntoViewIfNeeded()
  await phone.waitForTimeout(300)
  const place = await scrollTop(phone)
  expect(place).toBeGreaterThan(300)
  // A double tap opens one page, and its second tap hits nothing there.
  await someGoods(phone).dblclick()
  await front(phone).locator('.goods-title').waitFor()
  await phone.waitForTimeout(500)
  expect(await phone.locator('.page-frame').count()).toBe(2)
  await phone.goBack()
  await front(phone).locator('.composed-page').waitFor()
  expect(await scrollTop(phone)).toBe(place)

  // The keyboard's focus returns as well.
  await someGoods(phone).focus()
  await phone.keyboard.press('Enter')
  await front(phone).locator('.goods-title').waitFor()
  await phone.goBack()
  await front(phone).locator('.composed-page').waitFor()
  await expect.poll(() => someGoods(phone).evaluate(one => one === document.activeElement)).toBe(true)

  await phone.goto(`${phone.url().split('#')[0]}#/pages/public/login`)
  await phone.getByPlaceholder('请输入您的手机号').fill('13800000001')
  await phone.getByText('《用户协议》').click()
  await phone.waitForTimeout(500)
  await front(phone).getByRole('button', { name: '返回' }).click()
  expect(await phone.getByPlaceholder('请输入您的手机号').inputValue()).toBe('13800000001')
  expect(phone.errors).toEqual([])
})

it('scrolls through many products, and loads their pictures when they are near', async () => {
  const phone = await openPhone()
  const pictures = phone.locator('.goods-block.two .goods-picture')
  await pictures.first().waitFor()
  const last = pictures.nth(30)
  expect(await last.getAttribute('src')).toBeNull()
  await pictures.nth(12).scrollIntoViewIfNeeded()
  const width = () => last.evaluate(picture => (picture as HTMLImageElement).naturalWidth)
  await expect.poll(width, { timeout: patience(20_000) }).toBeGreaterThan(0)
})

it('sorts a list that was scrolled to its end, and sees the first product', async () => {
  const phone = await openPhone('pages/goods/list')
  await phone.getByText('加载更多').scrollIntoViewIfNeeded()
  expect(await scrollTop(phone)).toBeGreaterThan(300)
  await phone.getByRole('button', { name: '价格' }).click()
  await phone.getByText('价格升序').click()
  await phone.getByText('牧野鲜牛奶').waitFor()
  expect(await scrollTop(phone)).toBe(0)
})

it("presses the browser's back, which closes the sheet first and then the page", async () => {
  const phone = await openPhone()
  await someGoods(phone).waitFor()
  // After an entry that no tap has brought, a phone's own back button would leave the client. Here it can't be pressed.
  const entries = () => phone.evaluate(() => navigation.entries().length)
  expect(await entries()).toBe(1)
  await openGoods(phone)
  await front(phone).getByRole('button', { name: '立即购买' }).click()
  await phone.getByRole('dialog').waitFor()
  await phone.goBack()
  await phone.getByRole('dialog').waitFor({ state: 'hidden' })
  expect(phone.url()).toContain('pages/goods/detail')
  expect(await entries()).toBe(3)
  await front(phone).getByRole('button', { name: '查看更多评价' }).click()
  await phone.waitForURL(/pages\/goods\/commentList/)
  // One press in Firefox, which passes the product's new entry: nobody has tapped there.
  await phone.evaluate(() => history.go(-2))
  await phone.waitForURL(/pages\/goods\/detail/)
  await phone.goBack()
  await front(phone).locator('.composed-page').waitFor()
})

it("opens a page by itself after the browser's back, and adds no entry for it", async () => {
  const phone = await phoneOf('13800000001', 'pages/user/index')
  await phone.goto(`${home}#/pages/user/address/list`)
  await front(phone).getByText('林小满').first().waitFor()
  const entries = () => phone.evaluate(() => navigation.entries().length)
  const before = await entries()
  // The mall wants a phone number.
  await phone.route('**/mall/api/**', route => route.fulfill({ json: { code: 2, msg: '', data: null } }))
  await phone.goBack()
  await phone.waitForURL(/pages\/public\/bind/)
  expect(await entries()).toBe(before)
  await phone.goBack()
  await phone.waitForURL(/pages\/user\/index/)
})

it('opens more pages than the browser keeps entries, and leaves them all for home', async () => {
  const phone = await openPhone()
  await openGoods(phone)
  await front(phone).locator('.goods-title').waitFor()
  await phone.evaluate(async () => {
    for (let page = 1; page <= 60; page++) {
      location.hash = `#/pages/user/privacyPolicy/privacyPolicy?id=${page}`
      await new Promise(done => setTimeout(done, 50))
    }
  })
  await phone.reload()
  await front(phone).waitFor()
  await phone.goto(`${home}#/pages/goods/detail?proId=5`)
  await front(phone).getByRole('button', { name: '首页' }).click()
  await front(phone).locator('.composed-page').waitFor()
  await phone.waitForTimeout(1500)
  await phone.goBack()
  await expect.poll(() => phone.url()).toBe('about:blank')
})

it("leaves a web page in which links were followed, and needs the browser's back once for the page below", async () => {
  const phone = await openPhone()
  let answered = 0
  await phone.route('https://web.invalid/**', route =>
    route.fulfill({ contentType: 'text/html', body: `<a href="/${++answered}">page ${answered}</a>` }),
  )
  await openGoods(phone)
  await front(phone).locator('.goods-title').waitFor()
  await phone.goto(`${home}#/pages/index/webView?url=https%3A%2F%2Fweb.invalid`)
  // A new page takes no taps at first.
  await phone.waitForTimeout(500)
  for (const link of ['page 1', 'page 2']) await phone.frameLocator('iframe').getByText(link).click()
  await phone.frameLocator('iframe').getByText('page 3').waitFor()
  await front(phone).getByRole('button', { name: '返回' }).click()
  await front(phone).locator('.goods-title').waitFor()
  await phone.waitForTimeout(1500)
  await phone.goBack()
  await front(phone).locator('.composed-page').waitFor()
})

it('opens a link, stores who has shared it, and shows the same page after a reload', async () => {
  const phone = await openPhone('pages/goods/detail?proId=5&pid=7')
  await front(phone).locator('.goods-title').waitFor()
  expect(await phone.evaluate(() => localStorage.pid)).toMatch(/^"?7"?$/)
  await phone.reload()
  await front(phone).locator('.goods-title').waitFor()
  expect(phone.url()).toContain('#/pages/goods/detail?proId=5')
  // Without a page below there is a button for home.
  await front(phone).getByRole('button', { name: '首页' }).first().click()
  await front(phone).locator('.composed-page').waitFor()
})

it('runs in older browsers', async () => {
  const phone = await openPhone()
  await phone.addInitScript(() => {
    for (const name of ['findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'])
      Reflect.deleteProperty(Array.prototype, name)
    Reflect.deleteProperty(AbortSignal, 'timeout')
    Reflect.deleteProperty(URL, 'canParse')
  })
  await phone.reload()
  await openGoods(phone)
  await front(phone).locator('.goods-title').waitFor()
  expect(phone.errors).toEqual([])
})

it('gets no answer from the mall, says so, and loads the page after a tap', async () => {
  const phone = await openPhone()
  await someGoods(phone).waitFor()
  await phone.waitForTimeout(1500)
  await phone.route('**/mall/api/**', route => route.abort())
  await openGoods(phone)
  await front(phone).getByText('网络不给力').first().waitFor()
  await phone.unroute('**/mall/api/**')
  await front(phone).getByRole('button', { name: '点击重试' }).first().click()
  await front(phone).locator('.goods-title').waitFor()
})

it('clicks with a mouse, which counts as one tap', async () => {
  const browser = (await openPhone()).context().browser()!
  const desk = await browser.newContext({ viewport: { width: 1000, height: 800 }, locale: 'zh-CN' })
  const phone = await openPhone('pages/goods/commentList?proId=1', desk)
  // The support for mice is loaded after the page.
  await phone.waitForTimeout(1500)
  await phone.waitForLoadState('networkidle')
  await front(phone).getByRole('button', { name: '查看第1张图片' }).first().click()
  const large = phone.locator('.van-image-preview')
  await large.waitFor()
  await phone.waitForTimeout(500)
  await large.click()
  await large.waitFor({ state: 'hidden' })

  await phone.evaluate(() => void (location.hash = '#/mch/o2o/shop-pay/index?store_id=1'))
  for (const key of '125') await front(phone).getByRole('button', { name: key, exact: true }).click()
  expect(await front(phone).getByLabel('付款金额').textContent()).toBe('¥125')
  expect(phone.errors).toEqual([])
})

it('announces received payments without another tap', async () => {
  const merchant = findMember('13800000005')!
  const phone = await phoneOf(merchant.mobile, 'protect/consumer/broadcast_switch')
  await front(phone).getByRole('switch').click()
  await button(phone, '确认').click()
  // For some seconds after a tap, any player may start.
  await phone.waitForFunction(() => !navigator.userActivation.isActive)
  announcePayment(merchant)
  // Sent when the sound has ended.
  await phone.waitForRequest('**/broadcast-callback', { timeout: patience(20_000) })
})
