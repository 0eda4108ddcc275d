import { within } from '@testing-library/dom'
import { expect, it, vi } from 'vitest'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { refundOrder } from '../../mall/order-book'
import { orders, setStatus } from '../../mall/orders'
import { sampleVideo } from '../../mall/pictures'
import { creatorApi } from '../../src/server/creator'
import { materialApi } from '../../src/server/material'
import { orderApi, OrderStatus } from '../../src/server/order'
import { postApi } from '../../src/server/post'
import { shortVideoApi } from '../../src/server/short-video'
import { dropExpiredLogin } from '../../src/session/member'
import { refreshProfile, startSession } from '../../src/session/profile'
import { askMall } from '../../src/session/request'
import { session } from '../../src/session/session'
import { push } from '../../src/shell/stack'
import { stored } from '../../src/shell/storage'
import { open, type Phone, until } from '../phone'

const [me, friend] = ['13800000001', '13800000002']

/** Chooses a file after a tap has opened the file field. */
async function choosePicture(phone: Phone) {
  const field = await phone.element('input[type=file]')
  await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
}
/** Brings the next video, as a swipe does. */
async function swipe({ top, user }: Phone) {
  const shown = top.querySelector('.slot:not([inert])')
  top.querySelector<HTMLElement>('.feed-reel')!.focus()
  await user.keyboard('{ArrowDown}')
  await until(() => expect(top.querySelector('.slot:not([inert])')).not.toBe(shown))
}
/** Reviews take a minute. */
const later = () => {
  const time = Date.now() + 120_000
  vi.spyOn(Date, 'now').mockReturnValue(time)
}

it('publishes a post, which others can read, like and comment on after the review', async () => {
  let phone = await open('mch/grass/grassEidt/index?name=image', { as: me })
  await phone.type('添加标题', '雨天也要出门')
  await phone.type('添加正文', '带上这把伞')
  await phone.tap('确认发布')
  await phone.sees('请上传图片')
  await phone.tap('添加图片')
  await choosePicture(phone)
  await phone.find('查看图片1')
  await phone.tap('关联商品')
  await phone.tap('选择商品')
  await phone.misses('非必填')
  await phone.tap('选择分类')
  await phone.tap('出行')
  await phone.tap('确认发布')
  await phone.sees('审核中')
  expect(phone.asked(postApi.publish)).toMatchObject([{ title: '雨天也要出门', content_type: 1, cate_id: 5 }])

  phone = await open('mch/grass/index', { as: friend })
  await phone.sees('秋天的第一件针织衫')
  expect(phone.text()).not.toContain('雨天也要出门')
  later()
  phone = await open('mch/grass/index', { as: friend })
  await phone.tap('点赞雨天也要出门')
  await phone.tap('雨天也要出门')
  await phone.sees('带上这把伞')
  await phone.tap('说点什么')
  await phone.tap('发送')
  await phone.sees('评论内容不能为空')
  await phone.type('说点什么', '<b>同款已下单</b>')
  await phone.tap('发送')
  await phone.sees('评论 (1)')
  await phone.sees('<b>同款已下单</b>')
  expect((await phone.find('点赞')).textContent).toBe('1')
  // The same reader counts once, and the next one is added.
  await phone.sees('阅读 1')
  await (await open('mch/grass/grassDetail/index?content_id=11', { as: me })).sees('阅读 2')
})

it('refuses to publish while a picture failed to upload, and uploads the same one again', async () => {
  const phone = await open('mch/dailyMaterial/release/index?name=image', { as: me })
  await phone.type('分享你的素材说明', '早安')
  phone.offline = true
  await phone.tap('添加图片')
  await choosePicture(phone)
  await phone.sees('上传失败')
  phone.offline = false
  await phone.tap('确认发布')
  await phone.sees('有图片上传失败')
  expect(phone.asked(materialApi.save)).toEqual([])
  await phone.tap('重新上传')
  await phone.misses('上传失败')
  expect(await phone.find('查看图片1')).toBeTruthy()
})

it("counts a material as downloaded, unless the phone's share sheet was closed", async () => {
  const share = vi.fn(() => Promise.resolve()).mockRejectedValueOnce(new DOMException('', 'AbortError'))
  const own = { share, canShare: () => true, userAgent: 'iPhone' }
  vi.stubGlobal('navigator', new Proxy(navigator, { get: (all, key) => Reflect.get(key in own ? own : all, key) }))
  const phone = await open('mch/dailyMaterial/index', { as: friend })
  const send = fetch
  const film = () => Promise.resolve(new Response('film', { headers: { 'content-type': 'video/mp4' } }))
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => (url.includes('film-') ? film() : send(url, init)))
  await phone.tap('节日祝福')
  await phone.sees('新品首发')
  for (const count of [0, 1]) {
    await phone.tap('一键下载')
    await until(() => expect(share).toHaveBeenCalledTimes(count + 1))
    await phone.rests()
    expect(phone.asked(materialApi.reportDownload)).toHaveLength(count)
  }
})

it('buys goods from a video, then pays the author a commission and takes it back after a refund', async () => {
  let phone = await open('plugins/short-video/index', { as: me })
  await phone.tap(/牛津纺/)
  await phone.tap('立即购买')
  await phone.sees('合计')
  await phone.tap('去支付')
  await until(() => expect(phone.asked(orderApi.submit)).toHaveLength(1))
  expect(phone.asked(orderApi.submit)[0]).toMatchObject({
    sign: 'short_video',
    related_id: '1',
    related_user_id: '2',
  })
  const [bought] = orders(findMember(me)!)
  setStatus(bought!, OrderStatus.unsent)
  phone = await open('plugins/short-video/dividends/index', { as: friend })
  await phone.sees(bought!.order_no)
  await phone.sees('未结算')
  const before = holding(findMember(friend)!, 'balance')
  setStatus(bought!, OrderStatus.received)
  phone = await open('plugins/short-video/dividends/index', { as: friend })
  await phone.sees(bought!.order_no)
  expect(holding(findMember(friend)!, 'balance')).toBeCloseTo(before + Number(bought!.total_pay_price) * 0.08, 1)
  refundOrder(bought!)
  phone = await open('plugins/short-video/dividends/index', { as: friend })
  await phone.sees('暂无数据')
  expect(holding(findMember(friend)!, 'balance')).toBeCloseTo(before, 1)
})

it('shows what is left of a product after an order form was refused, and nothing once it is off the shelf', async () => {
  const phone = await open('plugins/short-video/video-list/video-list?user_id=3&video_type=1&video_id=2', { as: me })
  const goods = findGoods(53)
  await phone.tap(/麦饭石/)
  goods.skus.forEach(sku => (sku.stock = 0))
  await phone.tap('立即购买')
  await phone.sees('库存不足')
  await phone.back()
  await phone.rests()
  await phone.tap(/麦饭石/)
  await phone.sees('库存:0')
  await phone.back()
  goods.isOffShelf = true
  await phone.tap('许知夏的主页')
  await phone.sees('TA的作品')
  await phone.back()
  await phone.misses('麦饭石')
})

it('opens the buyers of a video outside the sliding feed', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  await phone.tap(/购买了/)
  await phone.sees('购买记录')
  expect(phone.top.querySelector('.buyer-sheet')!.closest('.feed-reel')).toBeNull()
})

it('watches a video to its end and gets its reward once', async () => {
  const phone = await open('plugins/short-video/index', { as: '13800000004' })
  const before = holding(findMember('13800000004')!, 'score')
  await until(() => expect(phone.top.querySelector('[alt=看完视频有奖励]')).toBeTruthy())
  const end = () => phone.top.querySelector('.slot:not([inert]) video')!.dispatchEvent(new Event('ended'))
  phone.offline = true
  end()
  await phone.rests()
  phone.offline = false
  end()
  await phone.sees('积分+5')
  end()
  await phone.rests()
  expect(phone.asked(shortVideoApi.reportWatched)).toHaveLength(2)
  expect(holding(findMember('13800000004')!, 'score')).toBe(before + 5)
})

it('offers the login again when a reward is due and it has expired, then gives the reward', async () => {
  const phone = await open('plugins/short-video/index', { as: '13800000005' })
  await refreshProfile()
  const ring = () => phone.top.querySelector('[alt=看完视频有奖励]')
  await until(() => expect(ring()).toBeTruthy())
  const end = () => phone.top.querySelector('.slot:not([inert]) video')!.dispatchEvent(new Event('ended'))
  const token = session.token.get()!
  session.token.set('expired')
  end()
  await phone.tap('再逛会')
  await until(() => expect(ring()).toBeNull())
  await startSession(token)
  await until(() => expect(ring()).toBeTruthy())
  end()
  await phone.sees('积分+5')
})

it('plays a list from the tapped video on, in a loop with at most three players', async () => {
  const phone = await open('plugins/short-video/video-list/video-list?user_id=1&video_type=2&video_id=3&page=1', {
    as: friend,
  })
  await phone.sees('小阳台改造记')
  const slides = phone.top.querySelector<HTMLElement>('.feed-reel')!
  slides.focus()
  await phone.user.keyboard('{ArrowUp}')
  await phone.misses('小阳台改造记')
  expect(phone.top.querySelectorAll('video').length).toBeLessThanOrEqual(3)
  await phone.user.keyboard('{ArrowDown}')
  await phone.sees('小阳台改造记')
  // The phone has dropped the page while a payment app was open.
  await swipe(phone)
  await phone.sees('这只保温杯')
  await phone.leaveAndReload()
  await phone.sees('这只保温杯')
  // The first video is tapped again, on its author's page.
  await push('plugins/short-video/video-list/video-list', { user_id: 1, video_type: 2, video_id: 3, page: 1 })
  await phone.sees('小阳台改造记')
})

it('shows that a video failed to load, then loads it again with a tap', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  await phone.sees('三分钟学会叠衬衫')
  const video = phone.top.querySelector<HTMLVideoElement>('.slot:not([inert]) video')!
  Object.defineProperty(video, 'error', { value: {} })
  video.dispatchEvent(new Event('error'))
  const load = vi.spyOn(video, 'load')
  await phone.tap('视频加载失败，点击重试')
  expect(load).toHaveBeenCalled()
})

it('likes a second video while the answer for the first is late', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  await phone.sees('三分钟学会叠衬衫')
  await phone.rests()
  phone.hold = true
  await phone.tap('点赞')
  await swipe(phone)
  await phone.sees('周末早餐')
  await phone.tap('点赞')
  expect(phone.asked(shortVideoApi.like).map(({ video_id }) => Number(video_id))).toEqual([1, 2])
})

it('counts a comment once although its answer is lost', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  await phone.tap('写评论')
  await phone.sees('共3条评论')
  await phone.type('评论内容', '正好缺一件')
  phone.lost = shortVideoApi.comment.path
  await phone.tap('发送')
  await phone.sees('评论成功')
  await phone.rests()
  await phone.sees('共4条评论')
})

it('goes back from the refused comments of a deleted post to its video', async () => {
  const phone = await open('mch/grass/grassVideo/index?content_id=3', { as: '13800000004' })
  await phone.sees('一盏灯、一把椅子')
  // On another phone.
  await askMall(postApi.remove, { content_id: 3 })
  await phone.tap('写评论')
  await phone.sees('动态不存在')
  await phone.tap('返回')
  await phone.misses('动态不存在')
  await phone.sees('一盏灯、一把椅子')
})

it('keeps a like that was given while the videos were loading again', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  const isLiked = async () => (await phone.find('点赞')).closest('button')!.getAttribute('aria-pressed')
  await phone.tap('点赞')
  await phone.rests()
  expect(await isLiked()).toBe('false')
  await phone.tap(/的主页/)
  await phone.sees('TA的作品')
  await phone.rests()
  const send = fetch
  let arrive = () => {}
  const isLate = new Promise<void>(done => (arrive = done))
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await send(url, init)
    if (url.includes(shortVideoApi.list.path)) await isLate
    return answer
  })
  await phone.back()
  await phone.tap('点赞')
  await phone.rests()
  arrive()
  await phone.rests()
  expect(await isLiked()).toBe('true')
})

it('shows an empty place until the next page of videos arrives', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  await phone.sees('三分钟学会叠衬衫')
  await phone.rests()
  phone.hold = true
  const before = phone.calls.length
  for (let at = 0; at < 10; at++) await swipe(phone)
  await phone.sees('正在加载')
  await swipe(phone)
  await phone.sees('正在加载')
  phone.release(phone.calls.slice(before).findIndex(({ path }) => path === shortVideoApi.list.path))
  await phone.sees('睡前点一支香薰')
})

it('keeps the changes to a post over a reload, and asks before they are lost', async () => {
  const phone = await open('mch/grass/index', { as: me })
  await phone.rests()
  await push('mch/grass/grassEidt/index', { name: 'image', content_id: 9 })
  await phone.tap('添加图片')
  await choosePicture(phone)
  await phone.find('查看图片4')
  await phone.rests()
  await phone.leaveAndReload()
  await phone.find('查看图片4')
  await phone.tap('返回')
  await phone.sees('离开后，填写的内容不会保留，确定离开吗？')
})

it('links goods or a place to a video, and stores its draft until it is published', async () => {
  const phone = await open('plugins/short-video/index', { as: me })
  await phone.tap('发布视频')
  await phone.type(/点赞哦/, '一分钟泡好茶')
  await phone.tap('美食')
  await phone.type(/自定义标签/, '茶')
  await phone.sees('暂无相同标签')
  await phone.tap('确认添加')
  await phone.find('删除标签茶')
  await phone.tap('关联商品')
  await phone.tap(/^选择商品/)
  await phone.misses('选择商品')
  await phone.tap('关联地址')
  await phone.sees('只能二选一进行关联!')
  await phone.tap('发布短视频')
  await phone.sees('请上传视频')
  expect(phone.asked(shortVideoApi.publish)).toMatchObject([{ title: '一分钟泡好茶', related_type: 1 }])

  await phone.back()
  await phone.tap('发布视频')
  await phone.find('删除标签茶')
  // The draft is hidden while the member is logged out.
  const token = session.token.get()!
  const title = () => phone.top.querySelector('input')!.value
  await refreshProfile()
  dropExpiredLogin()
  await until(() => expect(title()).toBe(''))
  await startSession(token)
  await until(() => expect(title()).toBe('一分钟泡好茶'))
})

it('publishes a rejected video again with the same file, also after a refusal', async () => {
  const phone = await open('plugins/short-video/my/index', { as: me })
  await phone.tap('审核不通过!')
  await phone.sees('画面中出现了其他平台的标志')
  const { url, cover } = sampleVideo('home', 1)
  stored('sendData').set({ film: { url, cover }, labels: [{ id: 1, name: '好物' }] })
  await phone.tap('重新提交')
  await phone.find('删除标签好物')
  await phone.tap('发布短视频')
  await phone.sees('请填写标题')
  await phone.type(/点赞哦/, '新买的台灯')
  await phone.tap('发布短视频')
  await phone.sees('审核中!')
  await phone.misses('审核未通过')
})

it('empties the form of a short video that was published although no answer came', async () => {
  const phone = await open('plugins/short-video/my/index', { as: friend })
  const { url, cover } = sampleVideo('clothes', 3)
  stored('sendData').set({ title: '叠裤子', film: { url, cover }, labels: [{ id: 1, name: '好物' }] })
  await push('plugins/short-video/release-video/release-video')
  await phone.find('删除标签好物')
  phone.deaf = true
  await phone.tap('发布短视频')
  await phone.sees('请先查看我的作品')
  await phone.misses('已经提交成功')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('审核中!')
  await phone.back()
  await phone.sees('已经提交成功')
  expect(phone.top.querySelector('input')!.value).toBe('')
})

it('unfollows a creator in the list, then follows them again', async () => {
  const phone = await open('plugins/short-video/check/attention?user_id=1', { as: me })
  const button = await phone.find('已关注')
  await phone.user.click(button)
  await until(() => expect(button.textContent?.trim()).toBe('关注'))
  await phone.user.click(button)
  await phone.rests()
  expect(phone.asked(creatorApi.follow).map(({ type }) => type)).toEqual(['unfollow', 'follow'])
})

it.each([
  ['own', 'plugins/short-video/my/index', true],
  ["another's", 'plugins/short-video/my/index?id=2', false],
])('offers to delete videos on the own page only: %s', async (_, address, own) => {
  const phone = await open(address, { as: me })
  await phone.sees(own ? '我的作品' : 'TA的作品')
  await phone.rests()
  expect(phone.top.querySelectorAll('[aria-label=管理视频]').length > 0).toBe(own)
})

it('deletes a short video, and a post although the answer is lost', async () => {
  const phone = await open('plugins/short-video/my/index', { as: me })
  const send = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await send(url, init)
    return new Response((await answer.text()).replace('"user_info":{', '"user_info":{"id":1,'))
  })
  const works = () => phone.top.querySelectorAll('[aria-label=管理视频]')
  await until(() => expect(works().length).toBeGreaterThan(0))
  const count = works().length
  await phone.user.click(works()[0]!)
  await phone.tap('确定')
  await until(() => expect(works()).toHaveLength(count - 1))
  // A long press needs no question.
  await phone.user.pointer({ keys: '[MouseRight]', target: works()[0]! })
  await phone.tap('删除')
  await until(() => expect(works()).toHaveLength(count - 2))

  await phone.tap('种草')
  const card = (await phone.find('海边拍照穿什么')).closest('li')!
  phone.lost = postApi.remove.path
  await phone.user.click(within(card).getByText('删除动态'))
  await phone.tap('确定')
  // The answer was lost, but the list is loaded again.
  await phone.misses('海边拍照穿什么')
  expect(phone.asked(postApi.remove)).toEqual([{ content_id: 9 }])
})

it('publishes a material and a comment once, although the first answers are lost', async () => {
  let phone = await open('mch/dailyMaterial/release/index?name=image', { as: friend })
  await phone.type('分享你的素材说明', '雨过天晴')
  await phone.tap('添加图片')
  await choosePicture(phone)
  await phone.find('查看图片1')
  await phone.tap('选择分类')
  await phone.tap('今日爆款')
  phone.deaf = true
  await phone.tap('确认发布')
  await phone.sees('请先查看素材中心')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('雨过天晴')
  phone.deaf = true
  await phone.back()
  await phone.rests()
  phone.deaf = false
  await phone.tap('确认发布')
  await phone.sees('素材中心')
  expect(phone.asked(materialApi.save)).toHaveLength(1)

  phone = await open('mch/grass/grassDetail/index?content_id=2', { as: friend })
  await phone.tap('说点什么')
  await phone.type('说点什么', '周末就试试')
  phone.deaf = true
  await phone.tap('发送')
  await phone.sees('网络不给力')
  phone.deaf = false
  await phone.tap('发送')
  await phone.sees('评论 (4)')
  expect(phone.asked(postApi.comment)).toHaveLength(1)
})
