import { beforeEach, expect, it } from 'vitest'
import { findMember, logIn } from '../../mall/members'
import { categoryTree } from '../../mall/shopping/find'
import { CategoryStyle } from '../../src/server/category'
import { couponApi } from '../../src/server/coupon'
import { goodsApi } from '../../src/server/goods'
import { dropExpiredLogin } from '../../src/session/member'
import { session } from '../../src/session/session'
import { useWordHistory } from '../../src/shared/search/use-word-history'
import { push } from '../../src/shell/stack'
import { open, type Phone } from '../phone'

async function clearHistory(phone: Phone) {
  await phone.tap('清空搜索历史')
  await phone.sees('确认清空搜索历史吗？')
  await phone.tap('清空')
  await phone.misses('搜索历史')
}

beforeEach(() => void (categoryTree.cat_style = CategoryStyle.products))

it.each([
  ['1', '请输入商品名', '外套', 'search-course-history'],
  ['2', '请输入课程名称', '运营', 'search-history'],
])('keeps a history for each kind of search, type %s', async (type, hint, word, other) => {
  const phone = await open('pages/cart/index')
  localStorage.setItem('search-history', '["外套"]')
  localStorage.setItem('search-course-history', '["运营"]')
  await push('pages/search/search', { type })
  await phone.find(word)
  await phone.type(hint, '   ')
  await phone.tap('搜索')
  await phone.sees(hint)
  await clearHistory(phone)
  expect(localStorage.getItem(other)).not.toBeNull()
})

it('searches for any characters, and keeps the keyword once in the history', async () => {
  const phone = await open('pages/goods/list')
  for (const word of ['毛衣', 'T恤 & 100%', '毛衣']) {
    await phone.tap(/搜索/)
    await phone.type('请输入商品名', ` ${word} `)
    await phone.tap('搜索')
    await phone.find(`搜索：${word}`)
  }
  expect(phone.asked(goodsApi.list).map(({ keyword }) => keyword)).toEqual(['', '毛衣', 'T恤 & 100%', '毛衣'])
  expect(useWordHistory('search-history').words).toEqual(['毛衣', 'T恤 & 100%'])

  await phone.tap(/搜索/)
  await clearHistory(phone)
  expect(localStorage.getItem('search-history')).toBeNull()
})

it.each([
  ['["a","b"]', false, ['a', 'b']],
  ['["a","b"]', true, ['b', 'a']],
  ['{"a":1}', false, ['b']],
  ['["a",{"key_word":"c"}]', false, ['a', 'b']],
  ['[broken', true, ['b']],
])('adds "b" to the history %s, newest first: %s', (kept, newestFirst, words) => {
  localStorage.setItem('words', kept)
  const history = useWordHistory('words', newestFirst)
  history.remember('b')
  expect(history.words).toEqual(words)
  expect(useWordHistory('words').words).toEqual(words)
})

it("hides a member's search words once their login has expired, and keeps them", async () => {
  const phone = await open('pages/user/index')
  await phone.sees('林小满')
  useWordHistory('search-history').remember('毛衣')
  await push('pages/search/search')
  await phone.sees('毛衣')
  dropExpiredLogin()
  await phone.misses('毛衣')
  useWordHistory('search-history').remember('奶茶')
  expect(localStorage.getItem('search-history')).toBe('["毛衣"]')
})

it('sorts and filters from the first page on, and drops late answers', async () => {
  const phone = await open('pages/goods/list?cat_id=1')
  const plain = { keyword: '', cat_id: '1', limit: '10' }
  await phone.tap('加载更多')
  await phone.sees('没有更多了')
  await phone.tap('品牌')
  await phone.tap('素年织造')
  await phone.sees('羊毛双面呢系带大衣')
  phone.hold = true
  await phone.tap('价格')
  await phone.tap('价格升序')
  await phone.misses('羊毛双面呢系带大衣')
  await phone.tap('综合类')
  phone.release(1)
  await phone.sees('轻薄羽绒服')
  phone.release(0)
  await phone.rests()
  expect(phone.text()).toMatch(/轻薄羽绒服.*加载更多/s)
  const brand_id = phone.asked(goodsApi.list)[2]!.brand_id
  expect(phone.asked(goodsApi.list)).toEqual([
    { ...plain, page: '1' },
    { ...plain, page: '2' },
    { ...plain, page: '1', brand_id },
    { ...plain, page: '1', brand_id, order_key: 'price', order_by: 'asc' },
    { ...plain, page: '1' },
  ])
})

it('keeps the brands when a filter finds nothing, and removes a brand with a second tap', async () => {
  const phone = await open('pages/goods/list?searchKey=大衣')
  await phone.sees('羊毛双面呢系带大衣')
  await phone.tap('品牌')
  await phone.tap('北岸工装')
  await phone.sees('没有搜索到有关的商品哦~')
  await phone.tap('品牌')
  await phone.tap('北岸工装')
  await phone.sees('羊毛双面呢系带大衣')
})

it('requests a page again when its answer was lost', async () => {
  const phone = await open('pages/goods/list?cat_id=1')
  await phone.find('加载更多')
  phone.offline = true
  await phone.tap('加载更多')
  await phone.find('点击重试')
  phone.offline = false
  await phone.tap('点击重试')
  await phone.sees('没有更多了')
  expect(phone.asked(goodsApi.list).map(({ page }) => page)).toEqual(['1', '2', '2'])
})

it.each([
  ['the first category', '', '服饰', '轻薄羽绒服'],
  ['the one of a link', '?car_id=3', '数码', '澳粒 M5'],
  ["a link's subcategory, in its category", '?car_id=35', '数码', '复古微单相机套机'],
  ['the first one for a link to one that is not listed', '?car_id=99', '服饰', '这里还没有商品'],
])('opens %s', async (_, query, name, goodsName) => {
  const phone = await open(`pages/cat/cat${query}`)
  await phone.sees(goodsName)
  expect((await phone.find(name)).getAttribute('aria-current')).toBe('true')
})

it('shows the products of the last chosen category', async () => {
  const phone = await open('pages/cat/cat')
  await phone.sees('轻薄羽绒服')
  phone.hold = true
  await phone.tap('美妆')
  await phone.misses('轻薄羽绒服')
  await phone.tap('食品')
  phone.release(1)
  await phone.sees('红富士苹果')
  phone.release(0)
  await phone.rests()
  expect(phone.text()).not.toContain('口红')
  phone.hold = false
  await phone.leaveAndReload()
  await phone.sees('红富士苹果')
})

it('reloads the current category with a tap on it', async () => {
  const phone = await open('pages/cat/cat')
  await phone.tap('加载更多')
  await phone.sees('没有更多了')
  await phone.tap('服饰')
  await phone.find('加载更多')
  expect(phone.asked(goodsApi.list).map(({ page }) => page)).toEqual(['1', '2', '1'])
})

it.each([
  [CategoryStyle.secondLevel, '外套', 11],
  [CategoryStyle.thirdLevel, '夹克', 111],
  // This category has no subcategories.
  [CategoryStyle.thirdLevel, '裤装', 14],
])('opens the products of a category, style %i, %s', async (cat_style, name, id) => {
  categoryTree.cat_style = cat_style
  const [coats] = categoryTree.list[0]!.child!
  coats!.child = cat_style === CategoryStyle.thirdLevel ? [{ id: 111, name: '夹克', pic_url: '' }] : undefined
  const phone = await open('pages/cat/cat')
  await phone.tap(name)
  await phone.sees('综合类')
  expect(phone.address()).toBe(`/pages/goods/list?cat_id=${id}`)
})

it('takes a coupon, and shows after a login which ones were taken', async () => {
  const phone = await open('pages/coupon/list', { as: false })
  await phone.sees('新人专享券')
  expect(phone.text()).not.toContain('已领取')
  await phone.tap('领取')
  await phone.tap('去登录')
  await phone.misses('新人专享券')
  session.token.set(logIn(findMember('13800000004')!))
  await phone.back()
  await phone.sees('已领取')
  await phone.tap('领取')
  await phone.rests()
  expect(phone.asked(couponApi.receive)).toEqual([
    { coupon_id: '1', receive_type: '3' },
    { coupon_id: '2', receive_type: '3' },
  ])
  expect(phone.text().match(/已领取/g)).toHaveLength(2)
})
