import { expect, it, vi } from 'vitest'
import document from '../../index.html?raw'
import { answer, refuse } from '../../mall/answer'
import { addMember, findMember, logIn } from '../../mall/members'
import { courseApi } from '../../src/server/course'
import { goodsApi } from '../../src/server/goods'
import { type BlockData, type BlockKind, composedPage, type PageBlock } from '../../src/server/page-block'
import { posterApi } from '../../src/server/poster'
import { session } from '../../src/session/session'
import { back, push, restart, stack, topPage } from '../../src/shell/stack'
import { open, until } from '../phone'

const block = <Kind extends BlockKind>(id: Kind, data: BlockData[Kind]) => ({ id, data }) as PageBlock
const notice = (content: string) => block('notice', { content })
const tabs = (...list: [name: string, type: string, id: string | number][]) =>
  block('tag', { tabs: { list: list.map(([name, type, id]) => ({ name, type, url: { id } })) } })
const labelled = (id: number, name: string) => ({ id, name, cover_pic: '', price: '9.90' })

const pages: Record<string, PageBlock[]> = {
  '': [
    tabs(['推荐', 'home', ''], ['服饰', 'home', 2], ['数码', 'home', 3], ['学堂', 'course', 1], ['坏的', 'home', 404]),
    notice('首页公告'),
  ],
  2: [notice('服饰公告')],
  3: [notice('数码公告')],
  // Each page is the first tab of the other.
  8: [tabs(['甲', 'home', 9]), notice('甲的公告')],
  9: [tabs(['乙', 'home', 8]), notice('乙的公告')],
  // A mall without tabs sends an empty list instead of the record.
  untabbed: [block('tag', { tabs: [] as never }), notice('没有标签')],
  links: [
    block('nav', {
      rows: 1,
      columns: 5,
      navs: [
        {
          name: '官网',
          icon: '',
          url: '/pages/index/webView?url=https%3A%2F%2Fa.example%2F%3Fb%3D1%26c%3D2',
          openType: 'web',
        },
        { name: '帮助', icon: '', url: '/pages/index/webView?url=https%3A%2F%2Fb.example&title=1', openType: 'web' },
        { name: '专题', icon: '', url: '/pages/diy/diy?id=2', openType: '' },
        { name: '小程序', icon: '', url: 'x', openType: 'app' },
        { name: '没有', icon: '', url: '/pages/nowhere', openType: 'navigate' },
      ],
    }),
  ],
  labels: [
    block('label-bar', {
      label_list: [
        { title: '热销', sub_title: '', goods_list: [labelled(1, '热销一号')] },
        { title: '新品', sub_title: '', goods_list: [labelled(2, '新品一号')] },
      ],
    }),
  ],
}
answer(composedPage, ({ id }) => ({ name: '商城', page_data: pages[id] ?? refuse('页面不存在') }))

it.each([
  ['scene=12,3,45&mall_id=7', [{ id: '12' }], '3', '45', '7'],
  ['scene=12%2C3%2C45%26mall_id%3D7', [{ id: '12' }], '3', '45', '7'],
  ['poster_id=12&source=3&pid=45', [{ id: '12' }], '3', '45', 1],
  ['mall_id=7&source=&pid=', [], undefined, undefined, 1],
])('stores the referrer: %s', async (query, posters, source, pid, mall) => {
  const phone = await open(`pages/index/index?${query}`, { as: false })
  await phone.sees('首页公告')
  await phone.reload()
  await phone.sees('首页公告')
  expect(phone.asked(posterApi.countScan)).toEqual(posters)
  expect([session.source.get(), session.referrer.get()?.toString(), session.mallId.get()]).toEqual([source, pid, mall])
  const { headers } = phone.calls.find(({ path }) => path === composedPage.path)!
  expect([headers['x-source'], headers['x-parent-id'], headers['x-mall-id']]).toEqual([
    source ?? '0',
    pid ?? '-1',
    String(mall),
  ])
})

it('opens the home page with the whole query of the link', async () => {
  const phone = await open('view/index/index?source=3&pid=45')
  await phone.sees('首页公告')
  expect(phone.address()).toBe('/pages/index/index?source=3&pid=45')
})

it.each(['pages/index/index', 'view/index/index'])('opens a shared live from %s', async path => {
  const phone = await open(`${path}?record_id=1&live=live`, { as: '13800000004' })
  await until(() => expect(phone.address()).toBe('/live/pages/pull/pull?record_id=1'))
})

const newcomer = addMember('13900000001').mobile

it.each([
  ['pages/cart/index', {}, '去逛逛'],
  ['mch/o2o/fill-data/sub-success', {}, '跳转首页'],
  ['plugins2/gongge/index', {}, '首页'],
] as const)('goes back from %s to the home page that lies below', async (path, query, home) => {
  const phone = await open('pages/index/index', { as: newcomer })
  await phone.sees('首页公告')
  await push(path, query)
  await phone.rests()
  await phone.tap(home)
  await phone.sees('首页公告')
  expect(stack).toHaveLength(1)
})

it('shows the last chosen tab when an earlier answer arrives late', async () => {
  const phone = await open('pages/index/index')
  await phone.sees('首页公告')
  phone.hold = true
  await phone.tap('服饰')
  await phone.tap('数码')
  phone.release(1)
  await phone.sees('数码公告')
  phone.release(0)
  await phone.rests()
  expect(phone.text()).not.toContain('服饰公告')
})

it('goes back to the shown tab when another one fails to load', async () => {
  const phone = await open('pages/index/index')
  await phone.tap('服饰')
  await phone.sees('服饰公告')
  await phone.tap('坏的')
  await phone.sees('页面不存在')
  await phone.sees('服饰公告')
  expect((await phone.find('服饰')).getAttribute('aria-selected')).toBe('true')
})

it('shows a page whose tabs are empty without them', async () => {
  const phone = await open('pages/diy/diy?id=untabbed', { isHanded: true })
  await phone.sees('没有标签')
  await phone.rests()
  expect(phone.text()).not.toContain('出错啦')
})

it('lists courses under a tab and returns from them', async () => {
  const phone = await open('pages/index/index')
  await phone.tap('学堂')
  await phone.sees('人学习')
  expect(phone.asked(courseApi.inCategory)).toEqual([{ cate_id: '1', page: '1' }])
  expect(phone.text()).not.toContain('首页公告')
  await phone.tap('推荐')
  await phone.sees('首页公告')
  await phone.misses('人学习')
})

it('stops loading when tabs lead back to each other', async () => {
  const phone = await open('pages/diy/diy?id=8')
  await phone.sees('乙的公告')
  await phone.rests()
  expect(phone.asked(composedPage).map(({ id }) => id)).toEqual(['8', '9'])
})

it('reloads the shown tab after a login, and the first one when the page is pulled down', async () => {
  const phone = await open('pages/index/index', { as: false })
  await phone.tap('服饰')
  await phone.sees('服饰公告')
  await push('pages/diy/diy', { id: 3 })
  await phone.sees('数码公告')
  session.token.set(logIn(findMember('13800000001')!))
  back()
  await phone.sees('服饰公告')
  await phone.rests()
  expect(phone.asked(composedPage).map(({ id }) => id)).toEqual(['', '2', '3', '2'])
  topPage()!.hooks.refresh.forEach(run => run())
  await phone.sees('首页公告')
})

it('shows the new home page to a shopper who returns the next day', async () => {
  const phone = await open('pages/index/index')
  await phone.sees('首页公告')
  const comeBack = () => window.document.dispatchEvent(new Event('visibilitychange'))
  comeBack()
  await phone.rests()
  expect(phone.asked(composedPage)).toHaveLength(1)

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 86_400_000)
  phone.offline = true
  comeBack()
  await phone.sees('网络不给力')
  await phone.sees('首页公告')
  phone.offline = false
  const former = pages['']!
  pages[''] = [notice('今天的公告')]
  dispatchEvent(new Event('online'))
  await phone.sees('今天的公告')
  pages[''] = former
})

it('offers to try again when the home page fails to load', async () => {
  const phone = await open('pages/diy/diy?id=404')
  await phone.sees('页面不存在')
  pages[404] = [notice('又好了')]
  await phone.tap('点击重试')
  await phone.sees('又好了')
  delete pages[404]
})

it.each([
  ['官网', '/pages/index/webView'],
  ['帮助', '/pages/index/webView', '网页由 b.example 提供'],
  ['专题', '/pages/diy/diy?id=2'],
  ['小程序', '/pages/diy/diy', '请在小程序中打开'],
  ['没有', '/pages/diy/diy'],
])('the icon %s opens %s', async (name, address, words = '') => {
  const phone = await open('pages/diy/diy?id=links', { isHanded: true })
  await phone.tap(name)
  await phone.sees(words)
  await until(() => expect(phone.address()).toContain(address))
})

it.each([
  ['https://a.example/?b=1&c=2', 'https://a.example/?b=1&c=2', true],
  // Pages of the app's own origin must not be able to leave the frame.
  [`${location.origin}/x`, `${location.origin}/x`, false],
  ['javascript:alert(1)', undefined, false],
])('shows %s in a frame without rights over the app', async (url, shown, ownOrigin) => {
  const phone = await open(`pages/index/webView?url=${encodeURIComponent(url)}&title=帮助`)
  await phone.rests()
  const frame = phone.top.querySelector('iframe')
  expect(frame?.getAttribute('src')).toBe(shown)
  expect(frame?.getAttribute('sandbox')?.includes('allow-same-origin') ?? false).toBe(ownOrigin)
})

it('adds further products to the label that requested them', async () => {
  const phone = await open('pages/diy/diy?id=labels', { isHanded: true })
  await phone.sees('热销一号')
  phone.hold = true
  await phone.tap('加载更多')
  await phone.tap('新品')
  phone.release(0)
  await phone.rests()
  expect(phone.asked(goodsApi.list)[0]).toEqual({ cat_id: '', label: '热销', page: '2', limit: '10' })
  const [hot, fresh] = phone.top.querySelectorAll('.goods-grid')
  expect(hot!.children.length).toBeGreaterThan(1)
  expect(fresh!.textContent).toContain('新品一号')
  expect(fresh!.children).toHaveLength(1)
})

it('uses the answers to the requests in index.html once', async () => {
  const phone = await open('pages/index/index')
  await phone.sees('首页公告')
  const script = /<script>(.*?)<\/script>/s.exec(document)![1]!
  // The page is there already.
  vi.spyOn(window.document, 'write').mockReturnValue()
  new Function(script.replace('%MALL_API_ROOT%', '/mall').replace('%MALL_ID%', '1'))()
  for (const asked of [2, 3]) {
    await restart('pages/index/index')
    await phone.rests()
    await phone.sees('首页公告')
    expect(phone.asked(composedPage)).toHaveLength(asked)
  }
})

it('shows the only product of a label once when the mall sends its last page again', async () => {
  answer(goodsApi.list, () => ({ list: [{ ...labelled(1, '热销一号'), sales: 3 } as never], page_count: 1 }))
  const phone = await open('pages/diy/diy?id=labels', { isHanded: true })
  await phone.sees('没有更多了')
  expect(phone.top.querySelector('.goods-grid')!.children).toHaveLength(1)
})
