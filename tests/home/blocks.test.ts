import { expect, it } from 'vitest'
import { defineComponent, h } from 'vue'
import { answer, refuse } from '../../mall/answer'
import { couponApi } from '../../src/server/coupon'
import { composedPage, type PageBlock } from '../../src/server/page-block'
import { redPacketApi } from '../../src/server/red-packet'
import { page } from '../../src/shell/page'
import type { PagePath } from '../../src/shell/page-path'
import { pageTable, push } from '../../src/shell/stack'
import { usePage } from '../../src/shell/use-page'
import { open, until } from '../phone'

const goods = { id: 3, name: '牛仔外套', cover_pic: '', price: '399.00' }
const grouped = {
  id: 7,
  productName: '纯棉T恤',
  cover_pic: '',
  price: '59.00',
  original_price: '79.00',
  g_peopleNums: 3,
}
const packet = {
  picUrl: '/mall/pictures/cube-1.webp',
  name: '抢红包',
  link: { new_link_url: '/mch/red_packet/index', open_type: 'navigate' },
}
const advert = (times: number): PageBlock => ({
  id: 'modal',
  data: { times, list: [{ picUrl: '', link: { url: '', openType: '' } }] },
})

const film: PageBlock = { id: 'video', data: { pic_url: '', url: '/mall/pictures/film.mp4' } }

const pages: Record<string, PageBlock[]> = {
  goods: [
    { id: 'goods', data: { list: [goods], listStyle: 2 } },
    { id: 'group', data: { list: [grouped] } },
  ],
  coupons: [
    { id: 'coupon', data: {} },
    { id: 'goods', data: { list: [goods] } },
  ],
  packet: [{ id: 'rubik', data: { style: 1, list: [packet] } }],
  videos: [film, film],
  once: [advert(1)],
  always: [advert(0)],
}
answer(composedPage, ({ id }) => ({ name: '活动', page_data: pages[id]! }))

/** Stand-ins for pages of other areas, which only show their query. */
const stand = (path: PagePath) => {
  const Told = defineComponent(() => {
    const { query } = usePage()
    return () => h('p', JSON.stringify(query))
  })
  pageTable[path] = page({}, async () => ({ default: Told }))
}
for (const path of ['pages/goods/detail', 'mch/group-buy/good', 'mch/red_packet/index'] as const) stand(path)

it.each([
  [/牛仔外套/, '/pages/goods/detail?proId=3'],
  [/去拼团/, '/mch/group-buy/good?proId=7'],
])('%s opens its own page', async (name, address) => {
  const phone = await open('pages/diy/diy?id=goods', { isHanded: true })
  await phone.tap(name)
  await phone.sees('proId')
  expect(phone.address()).toBe(address)
})

it('marks a coupon as taken once the mall has accepted it', async () => {
  const phone = await open('pages/diy/diy?id=coupons', { isHanded: true, as: '13800000003' })
  await phone.find(/满199可用/)
  phone.offline = true
  await phone.tap(/满199可用/)
  await phone.sees('网络不给力')
  expect((await phone.find(/满199可用/)).textContent).toContain('未领取')

  phone.offline = false
  await phone.tap(/满199可用/)
  await phone.find(/满199可用.*已领取/)
  await phone.tap(/满199可用/)
  await phone.sees('你已经领取过该优惠券啦！')
  expect(phone.asked(couponApi.receive).slice(1)).toEqual([{ coupon_id: '2', receive_type: '3' }])
})

it('shows coupons to visitors without asking for a login', async () => {
  const phone = await open('pages/diy/diy?id=coupons', { isHanded: true, as: false })
  await phone.find(/满199可用/)
  answer(couponApi.offers, () => refuse('请先登录', -1))
  const refused = await open('pages/diy/diy?id=coupons', { isHanded: true, as: false })
  await refused.sees('牛仔外套')
  await refused.rests()
  expect(refused.asked(couponApi.offers)).toHaveLength(1)
  expect(refused.text()).not.toMatch(/登录|优惠券/)
})

it('pauses a video when another one is started', async () => {
  const phone = await open('pages/diy/diy?id=videos', { isHanded: true })
  await phone.tap('播放视频')
  await phone.tap('播放视频')
  await until(() => expect([...phone.top.querySelectorAll('video')].map(video => video.paused)).toEqual([true, false]))
})

it('grabs one red packet, however often the button is tapped', async () => {
  const phone = await open('pages/diy/diy?id=packet', { isHanded: true })
  await phone.tap('抢红包')
  phone.offline = true
  await phone.tap('点击领取红包')
  await phone.sees('网络不给力')

  phone.offline = false
  phone.hold = true
  const button = await phone.find('点击领取红包')
  await phone.user.dblClick(button)
  phone.hold = false
  expect(phone.asked(redPacketApi.move)).toHaveLength(2)
  phone.release(0)
  await phone.sees(/walletLogString.*granb_money/)
})

it("opens today's red packets when the answer was lost", async () => {
  const phone = await open('pages/diy/diy?id=packet', { isHanded: true })
  await phone.tap('抢红包')
  phone.deaf = true
  await phone.tap('点击领取红包')
  await phone.sees('可能已经成功')
  await until(() => expect(phone.address()).toBe('/mch/red_packet/index'))
})

it('hides every pop-up after one that is shown only once', async () => {
  const phone = await open('pages/diy/diy?id=once', { isHanded: true })
  await phone.tap('关闭')
  expect(phone.top.querySelector('.pop-up')).toBeNull()
  const shown: boolean[] = []
  for (const id of ['once', 'always', 'always']) {
    await push('pages/diy/diy', { id })
    await phone.rests()
    shown.push(Boolean(phone.top.querySelector('.pop-up')))
  }
  expect(shown).toEqual([false, false, true])
})

it('shows on the result page why there was no red packet', async () => {
  answer(redPacketApi.move, () => refuse('今日红包已领完'))
  const phone = await open('pages/diy/diy?id=packet', { isHanded: true })
  await phone.tap('抢红包')
  await phone.tap('点击领取红包')
  await phone.sees('{"responseStatus":"false","responseMsg":"今日红包已领完"}')
})
