import { expect, it } from 'vitest'
import { openPhone, useBrowser } from './browser'

useBrowser()

const HTML = `
  <p style="font-size: 1rem">好茶在<b>山里</b></p>
  <img src="/mall/pictures/goods-01.webp" onload="ran('picture')">
  <img src="nowhere" onerror="ran('broken picture')">
  <a href="javascript:ran('link')">点我</a>
  <a href="/pages/goods/detail?proId=2">看茶</a>
  <script>ran('script')</script><iframe srcdoc="<script>parent.ran('frame')</script>"></iframe>
  <form action="/steal"><input name="card"></form>
  <div style="position:fixed;inset:0;z-index:99999">遮住一切</div>
  <svg><script>ran('svg')</script></svg><math><mtext><img src=x onerror="ran('math')"></mtext></math>`

it("shows a merchant's text and pictures, and runs none of its scripts", async () => {
  const phone = await openPhone()
  await phone.evaluate(() => Object.assign(window, { heard: [], ran: (what: string) => window.heard.push(what) }))
  await phone.route('**/api/index/index?id=7', route =>
    route.fulfill({
      json: { code: 0, msg: '', data: { name: '茶', page_data: [{ id: 'image-text', data: { content: HTML } }] } },
    }),
  )
  await phone.evaluate(() => (location.hash = '#/pages/diy/diy?id=7'))
  const text = phone.locator('.rich-text')
  await text.getByText('山里').waitFor()
  await phone.waitForTimeout(300)
  expect(await text.getByText('山里').evaluate(it => getComputedStyle(it).fontSize)).toBe('16px')
  expect(await text.locator('img').first().getAttribute('src')).toContain('goods-01')
  expect(await text.locator('script, iframe, form, input, svg, math').count()).toBe(0)
  // An element that is fixed over the page covers the text alone.
  expect(await phone.evaluate(() => document.elementFromPoint(180, 790)?.closest('.rich-text'))).toBeNull()
  await text.getByText('点我').dispatchEvent('click')
  await phone.waitForTimeout(200)
  // The browser itself runs no inline script either.
  await phone.evaluate(() => {
    const script = document.createElement('script')
    script.textContent = "ran('own script')"
    document.body.append(script)
  })
  expect(await phone.evaluate(() => window.heard)).toEqual([])
  // Links to the client's pages work.
  await text.getByText('看茶').dispatchEvent('click')
  await phone.locator('.page-frame:not(.covered) .goods-title').waitFor()
})

declare global {
  interface Window {
    heard: string[]
  }
}
