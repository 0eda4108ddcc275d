import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { type Component, h, ref } from 'vue'
import { chainApi } from '../../src/server/chain'
import type { NavItem } from '../../src/server/mall'
import { showField } from '../../src/shared/forms/show-field'
import UploadGrid from '../../src/shared/forms/UploadGrid.vue'
import PosterPicture from '../../src/shared/layout/PosterPicture.vue'
import TabBar from '../../src/shared/layout/TabBar.vue'
import AmountField from '../../src/shared/payment/AmountField.vue'
import { usePayPassword } from '../../src/shared/payment/pay-password'
import RegionPicker from '../../src/shared/places/RegionPicker.vue'
import SearchBar from '../../src/shared/search/SearchBar.vue'
import { type LinkRules, useLinks } from '../../src/shared/texts/links'
import { handleQRCode } from '../../src/shared/texts/scanned-route'
import { formatAddress } from '../../src/shell/address'
import { compress } from '../../src/shell/compress-picture'
import { closeTopmost } from '../../src/shell/overlays'
import { page } from '../../src/shell/page'
import type { PagePath } from '../../src/shell/page-path'
import { choosePictures, keepPicture } from '../../src/shell/pictures'
import { scan } from '../../src/shell/scanner'
import { openAddress, pageTable, push, stack, topPage } from '../../src/shell/stack'
import { open, until } from '../phone'

vi.mock('../../src/shell/scanner', () => ({ scan: vi.fn() }))
vi.mock('../../src/shell/pictures', async original => ({
  ...(await original<object>()),
  choosePictures: vi.fn(),
  previewPictures: vi.fn(),
}))
vi.mock('../../src/shell/compress-picture', () => ({ compress: vi.fn((file: File) => Promise.resolve(file)) }))

const HERE = 'vorq/reg/reg'
const place = (path: PagePath, control: Component) =>
  (pageTable[path] = page({}, () => Promise.resolve({ default: control })))
const shown = () => {
  const { path, query } = topPage()!
  return path === HERE ? '' : formatAddress(path, query)
}

/** Functions that only work inside a page, taken from the open one. */
let openLink: ReturnType<typeof useLinks>['openLink']
let askPayPassword: ReturnType<typeof usePayPassword>

async function openHere() {
  place(HERE, {
    setup() {
      openLink = useLinks().openLink
      askPayPassword = usePayPassword()
      return () => h('p', HERE)
    },
  })
  const phone = await open(HERE)
  await phone.sees(HERE)
  return phone
}

/** The pages that the links open are replaced by their path. */
beforeAll(() => {
  for (const path of ['pages/goods/detail', 'pages/index/webView', 'protect/cashier/payment'] as const)
    place(path, () => h('p', path))
})

// Dialogs stay open when the phone is closed.
afterEach(() => void closeTopmost())

const GOODS = '/pages/goods/detail?proId=5'
const web = (address: string) => `/pages/index/webView?url=${encodeURIComponent(address)}`

it.each<[type: string, address: string, opened: string, rules?: LinkRules]>([
  ['navigate', GOODS, GOODS],
  ['navigate', '/pages/no/such', ''],
  ['web', web('https://example.org/?a=1&b=2#c'), web('https://example.org/?a=1&b=2#c')],
  ['web', web(` ${GOODS} `), GOODS],
  ['web', web(`${location.origin}/?source=1#${GOODS}`), GOODS],
  ['web', `#${GOODS}`, GOODS],
  ['navigate', `${location.origin}/?source=1#${GOODS}`, GOODS],
  ['web', web('javascript:alert("https://")'), ''],
  ['web', 'www.example.org/a', web('https://www.example.org/a')],
  ['navigate', 'https://example.org/a', web('https://example.org/a')],
  ['redirect', GOODS, GOODS, { unknownType: 'push' }],
  ['redirect', GOODS, '', { unknownType: 'ignore' }],
])('taps a link of the type %s to %s, then sees "%s"', async (type, address, opened, rules) => {
  await openHere()
  await openLink(address, type, rules)
  expect(shown()).toBe(opened)
})

it.each([
  ['app', 'x', '请在小程序中打开'],
  ['abc', GOODS, '未知类型 ==> abc'],
  ['web', 'example', '暂未开放'],
  ['call', 'example', '暂未开放'],
])('taps a link of the type %s, then sees why it cannot be opened', async (type, address, words) => {
  const phone = await openHere()
  void openLink(address, type)
  await phone.sees(words)
  expect(shown()).toBe('')
})

it.each([
  'tel=400-800-1234',
  '/pages/about/about?id=1&telephone=400-800-1234',
  '400-800-1234',
  'tel:400-800-1234',
  '400-800 -1234 / 138 0000 0001',
  '400-800-1234或13800000001',
])('taps the link %s, then calls the number', async address => {
  await openHere()
  const called = vi.spyOn(window, 'open').mockReturnValue(null)
  await openLink(address, 'call')
  expect(called).toHaveBeenCalledWith('tel:400-800-1234', '_self')
})

it('taps a link to a missing page and sees a message, but none after a second tap while a page is loading', async () => {
  const phone = await openHere()
  delete pageTable['pages/about/about']
  await Promise.all([openLink('/pages/about/about', 'navigate'), openLink('/pages/about/about', 'navigate')])
  await phone.rests()
  expect(phone.text()).not.toContain('暂未开放')
  await openHere()
  await openLink('/pages/no/such', 'navigate')
  await phone.sees('暂未开放')
})

it('taps a link to a red packet, which opens over the page', async () => {
  const phone = await openHere()
  void openLink('/mch/red_packet/index?id=1', 'navigate', { redPacketAsDialog: true })
  await phone.find('点击领取红包')
  expect(shown()).toBe('')
})

it.each([
  [`https://mall.example/h5/#${GOODS}`, GOODS],
  [GOODS, GOODS],
  ['https://mall.example/#/protect/cashier/payment/?id=7&pid=3', '/protect/cashier/payment?id=7&pid=3'],
  ['https://mall.example/#/protect/cashier/payment/index?id=7&pid=3', '/protect/cashier/payment?id=7&pid=3'],
  ['https://mall.example/?id=7&pid=3#/protect/cashier/payment/', '/protect/cashier/payment?id=7&pid=3'],
  ['https://mall.example/h5/protect/cashier/payment/?id=7&pid=3', '/protect/cashier/payment?id=7&pid=3'],
  ['https://example.org/pages', ''],
  [undefined, ''],
])('scans the code %s, then sees "%s"', async (text, opened) => {
  vi.mocked(scan).mockResolvedValue(text)
  await openHere()
  await openLink('', 'scan_code')
  expect(shown()).toBe(opened)
})

it.each([
  [encodeURIComponent(`https://mall.example/#${GOODS.slice(1)}#end`), GOODS],
  [`https://mall.example/h5/%23${GOODS}`, GOODS],
  // Only codes that are escaped as a whole are decoded. Here, "&" belongs to the value.
  ['https://mall.example/#/pages/search/search?key=a%26b', '/pages/search/search?key=a%26b'],
])('reads the route from the code %s', (text, route) => {
  expect(handleQRCode(text)).toBe(route)
})

it.each([
  ['pages/diy/diy?id=12', ['十二']],
  ['pages/diy/diy_details?id=15', ['首页']],
  ['pages/cat/cat', ['分类']],
  ['pages/index/index', ['首页']],
])('opens %s, then sees %s marked in the tab bar', async (address, marked) => {
  const item = (text: string, url: string) => ({ text, url, open_type: 'redirect' }) as NavItem
  const tabBar = [
    item('首页', '/pages/index/index'),
    item('十二', '/pages/diy/diy?id=12'),
    item('十五', '/pages/diy/diy?id=15'),
    item('分类', '/pages/cat/cat'),
    item('直播', '/live/pages/index/index'),
  ]
  const phone = await openHere()
  place(address.split('?')[0] as PagePath, () => h(TabBar, { tabBar }))
  await openAddress(`/${address}`)
  await phone.find('分类')
  expect([...document.querySelectorAll('[aria-current]')].map(button => button.textContent.trim())).toEqual(marked)
})

it.each([
  ['首页', 'pages/index/index'],
  ['我的', 'pages/user/index'],
])('taps %s in the tab bar, then returns to that page, which is already open', async (text, path) => {
  place('pages/cat/cat', () => h(TabBar, { tabBar: [{ text, url: `/${path}` } as NavItem] }))
  const phone = await open(path)
  const main = topPage()
  await push('pages/cat/cat')
  await phone.tap(text)
  await until(() => expect(stack).toEqual([main]))
})

it('deletes a picture while it uploads, and the answer changes no other picture', async () => {
  const first = ref<string[]>([])
  const second = ref<string[]>(['/old.webp'])
  const status = ref<string>()
  const grid = (pictures: typeof first, label: string) =>
    h('section', { 'aria-label': label }, [
      h(UploadGrid, {
        modelValue: pictures.value,
        'onUpdate:modelValue': (now: string[]) => (pictures.value = now),
        'onUpdate:status': (now?: string) => pictures === first && (status.value = now),
      }),
    ])
  place(HERE, () => [grid(first, '一'), grid(second, '二')])
  vi.mocked(choosePictures).mockResolvedValue([new File(['a'], 'a.png'), new File(['b'], 'b.png')])
  const phone = await open(HERE)
  phone.hold = true
  await phone.tap('添加图片')
  await phone.sees('上传中...')
  await phone.tap('删除图片1')
  phone.release(0)
  await new Promise(done => setTimeout(done, 20))
  expect([first.value, status.value]).toEqual([[], 'uploading'])
  phone.release(1)
  await phone.misses('上传中...')
  expect([first.value.length, status.value, second.value]).toEqual([1, 'done', ['/old.webp']])
})

it('shows a picture as uploading while it is being compressed', async () => {
  const status = ref<string>()
  place(HERE, () => h(UploadGrid, { 'onUpdate:status': (now?: string) => (status.value = now) }))
  vi.mocked(choosePictures).mockResolvedValue([new File(['a'], 'a.png')])
  vi.mocked(compress).mockReturnValueOnce(new Promise(() => {}))
  const phone = await open(HERE)
  await phone.tap('添加图片')
  await phone.sees('上传中...')
  expect(status.value).toBe('uploading')
})

it('asks for the payment password, or to set one, or for nothing', async () => {
  const phone = await openHere()
  expect(await askPayPassword({ status: '0', isSet: 0 })).toBeUndefined()

  const none = askPayPassword({ status: 1, isSet: '0' })
  await phone.sees('您没有设置支付密码,是否需要跳转设置？')
  await phone.tap('取消')
  expect(await none).toBe(false)

  const typed = askPayPassword({ status: '1', isSet: true })
  for (const digit of '135790') await phone.tap(digit)
  expect(await typed).toBe('135790')
  await phone.misses('请输入支付密码')

  const closed = askPayPassword({ status: '1', isSet: 1 })
  await phone.tap('关闭')
  expect(await closed).toBe(false)
})

it('chooses a city without districts', async () => {
  const region = ref<{ id: number; name: string }[]>([])
  place(HERE, () => h(RegionPicker, { modelValue: region.value, 'onUpdate:modelValue': now => (region.value = now!) }))
  const phone = await open(HERE)
  await phone.user.click(await phone.find('所在城市'))
  await phone.tap('广东省')
  await phone.tap('海珠区')
  await phone.tap('东莞市')
  await phone.misses('海珠区')
  await phone.tap('确定')
  expect(region.value).toEqual([
    { id: 440000, name: '广东省' },
    { id: 441900, name: '东莞市' },
  ])
})

it.each([
  ['138 0000 0001', '13800000001'],
  ['+8613800000001', '13800000001'],
  ['\u202D138 0000 0001\u202C', '13800000001'],
  ['１３８０', '1380'],
])('pastes "%s" into a field for a mobile number, which keeps the digits', async (pasted, kept) => {
  await import('../../src/shell/keyboard')
  const phone = await open('pages/public/login', { as: false })
  await phone.type('请输入您的手机号', '')
  await phone.user.paste(pasted)
  expect(document.activeElement).toHaveProperty('value', kept)
})

it.each([
  ['12,50', '12.50'],
  ['1,299', '1299'],
  ['1,299.505', '1299.50'],
  ['1.299', '1.29'],
])('types "%s" into a field for an amount, which reads %s', async (typed, amount) => {
  place(HERE, { render: () => h(AmountField, { hint: '金额', modelValue: '' }) })
  const phone = await open(HERE)
  await phone.type('金额', typed)
  expect(document.activeElement).toHaveProperty('value', amount)
})

it("takes letters without the gaps that an iPhone's Chinese keyboard leaves between syllables", async () => {
  await import('../../src/shell/keyboard')
  place(HERE, { render: () => h(SearchBar) })
  const phone = await open(HERE)
  await phone.type('搜索', 'ni\u2006ke')
  document.activeElement!.dispatchEvent(new CompositionEvent('compositionend'))
  expect(document.activeElement).toHaveProperty('value', 'nike')
})

it.each([
  ['MicroMessenger', 'opens the menu that reads its code', false],
  ['Android) Chrome/114.0.0.0 HuaweiBrowser/15.0 Mobile Safari/537.36', 'opens the menu that saves it', false],
  ['Android) Chrome/143.0.0.0 Mobile Safari/537.36', 'saves it', true],
])('presses a poster for long in %s, which %s', async (browser, _, isSaved) => {
  const agent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(browser)
  const save = vi.fn()
  place(HERE, { render: () => h(PosterPicture, { src: '/icon.svg', alt: '海报', onSave: save }) })
  const phone = await open(HERE)
  const poster = await until(() => phone.top.querySelector('[alt=海报]') ?? expect.fail('no poster'))
  const press = new Event('contextmenu', { cancelable: true })
  poster.dispatchEvent(press)
  agent.mockRestore()
  expect(press.defaultPrevented).toBe(isSaved)
  expect(save).toHaveBeenCalledTimes(Number(isSaved))
})

it("leaves a poster that the client can't read to the browser's own menu", async () => {
  const src = 'https://pictures.invalid/poster.png'
  place(HERE, { render: () => h(PosterPicture, { src, alt: '海报', onSave: () => keepPicture(src) }) })
  const phone = await open(HERE)
  const poster = await until(() => phone.top.querySelector('[alt=海报]') ?? expect.fail('no poster'))
  expect(poster.dispatchEvent(new Event('contextmenu', { cancelable: true }))).toBe(false)
  await phone.sees('请长按图片保存')
  expect(poster.dispatchEvent(new Event('contextmenu', { cancelable: true }))).toBe(true)
})

it('sends a form with an empty field, which then has the focus', async () => {
  const phone = await open('pages/user/address/edit')
  await phone.tap('保存收货地址')
  await phone.sees('请输入收货人姓名')
  await until(() => expect(document.activeElement).toHaveProperty('placeholder', '请输入收货人姓名'))
})

it.each([
  ['手机号码已被使用', '手机号码'],
  ['请输入手机号', '手机号'],
  ['请选择优惠券', undefined],
])('is refused with "%s", then the field %s has the focus, not one of a closed sheet', (refusal, label) => {
  const phone = document.createElement('div')
  phone.className = 'phone'
  document.body.append(phone)
  phone.innerHTML = `${['手机号', '手机号码', '备注']
    .map(name => `<p class="van-cell van-field"><b class="van-cell__title">${name}：</b><input name="${name}" /></p>`)
    .join('')}<div class="van-popup" style="display: none"><p class="van-cell van-field">
    <b class="van-cell__title">手机号码</b><input name="closed" /></p></div>`
  phone.querySelectorAll('input').forEach(field => (field.scrollIntoView = () => {}))
  showField(refusal)
  expect((document.activeElement as HTMLInputElement).name).toBe(label)
  phone.remove()
})

it.each([
  ['姓名为必填项', 1],
  ['第3个商品：姓名太长', 2],
])('is refused with "%s", then the right one of several like fields has the focus', (refusal, index) => {
  const phone = document.createElement('div')
  phone.className = 'phone'
  document.body.append(phone)
  phone.innerHTML = ['林小满', '', '陈晓']
    .map(value => `<p class="van-cell van-field"><b class="van-cell__title">姓名</b><input value="${value}" /></p>`)
    .join('')
  const fields = [...phone.querySelectorAll('input')]
  fields.forEach(field => (field.scrollIntoView = () => {}))
  showField(refusal)
  expect(fields.indexOf(document.activeElement as HTMLInputElement)).toBe(index)
  phone.remove()
})

it('searches a list, then searches the same word again, then clears the field', async () => {
  const phone = await open('plugins3/Solitaire/index')
  await phone.type('搜索会员昵称、接龙活动标题', ' 水果 ')
  for (const name of ['搜索', '搜索', '清空']) {
    await phone.tap(name)
    await phone.rests()
  }
  expect(phone.asked(chainApi.list).map(({ search }) => search)).toEqual(['', '水果', '水果', ''])
})
