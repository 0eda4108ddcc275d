import { expect, it } from 'vitest'
import { courseApi } from '@/server/course'
import { session } from '@/session/session'
import { answer } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { findCourse } from '../../mall/school/purchases'
import { open, type Phone, until } from '../phone'

const buyer = '13800000003'
const balance = () => holding(findMember(buyer)!, 'balance')

async function payWithPassword(phone: Phone) {
  await phone.tap('去支付')
  await phone.typePassword()
}

it('buys a course, which opens its chapters and pays a commission to the referrer', async () => {
  const before = balance()
  const phone = await open('plugins/businessSchool/details/details?courseId=8', { as: buyer })
  await phone.tap('目录')
  await phone.tap(/^第2讲/)
  await phone.sees('购买课程继续观看')
  await phone.tap('订阅课程')
  await payWithPassword(phone)
  await phone.sees('支付成功')
  expect(balance()).toBeCloseTo(before - 59)
  await phone.tap('前往观看课程')
  await phone.misses('购买课程继续观看')
  await phone.misses('订阅课程')
  expect(phone.asked(courseApi.play).at(-1)).toMatchObject({ chapter_id: 802 })

  const guide = await open('plugins/extensions/dealer/index?type=2&title=课程代理')
  await guide.sees('客服话术三十讲')
  await guide.sees('5.90')
  const distributor = await open('plugins/extensions/course/distribution')
  await distributor.sees(/客服话术三十讲 .* 直推佣金： 5.90/)
})

it('leads to the bought courses when the answer to a payment is lost', async () => {
  const before = balance()
  const phone = await open('plugins/businessSchool/payment/payment?courseId=12', { as: buyer })
  await phone.tap('去支付')
  await phone.sees('请输入支付密码')
  for (const digit of '12345') await phone.tap(digit)
  phone.deaf = true
  await phone.tap('6')
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('月度经营复盘怎么做')
  expect(balance()).toBeCloseTo(before - 39)
})

it('gets a free course without a password, but only once', async () => {
  const phone = await open('plugins/businessSchool/payment/payment?courseId=3', { as: buyer })
  await phone.sees('合计')
  expect(phone.text()).not.toContain('微信支付')
  await phone.tap('去支付')
  await phone.sees('前往观看课程')
  const again = await open('plugins/businessSchool/payment/payment?courseId=3', { as: buyer })
  await again.sees('您已拥有该课程')
})

it('asks before paying another sum than shown, and shows the new one', async () => {
  const phone = await open('plugins/businessSchool/payment/payment?courseId=10', { as: buyer })
  await phone.sees('合计:¥ 159')
  findCourse(10).price = '169.00'
  await phone.tap('去支付')
  await phone.sees('实际需支付¥169.00')
  await phone.tap('取消')
  await phone.sees('合计:¥ 169')
  expect(phone.text()).not.toContain('请输入支付密码')
})

it.each([
  ['that an order is unpaid', 0, '未支付'],
  ['that the mall has not heard of a payment yet', 1, '正在确认付款'],
])('shows %s', async (_, paid, title) => {
  const phone = await open(`plugins/businessSchool/payment_success/payment_success?courseId=1&orderNo=KC0&paid=${paid}`)
  await phone.sees(title)
  expect(phone.text()).not.toContain('支付成功')
})

it('publishes a comment with stars and at least ten characters, then shows it', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=2')
  await phone.tap('评论')
  await phone.tap('写评论')
  await phone.tap('提交评论')
  await phone.sees('请给课程打个分')
  await phone.tap('4星')
  await phone.type(/发表你的感想/, '一二三四五六七八九')
  await phone.tap('提交评论')
  await phone.sees('需10字以上')
  await phone.type(/发表你的感想/, '一二三四五六七八九十')
  await phone.leaveAndReload()
  await phone.tap('提交评论')
  await phone.misses('提交评论')
  await phone.rests()
  await phone.tap('评论')
  await phone.sees('一二三四五六七八九十')
  expect(phone.asked(courseApi.comment)).toEqual([
    { cid: 2, content: '一二三四五六七八九十', score: 4, is_anonymous: 0 },
  ])
})

it('says why a comment is refused', async () => {
  const phone = await open('plugins/businessSchool/comment/comment?courseId=12')
  await phone.tap('4星')
  await phone.type(/发表你的感想/, '一二三四五六七八九十')
  await phone.tap('提交评论')
  await phone.sees('该课程暂不支持评论')
})

it('shares a course, which opens its chapters', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=13', { as: buyer })
  await phone.tap(/免费看全部课时/)
  await phone.tap('转发好友')
  await phone.misses('免费看全部课时')
  await phone.tap('目录')
  await phone.tap(/^第2讲/)
  await phone.rests()
  expect(phone.asked(courseApi.play).at(-1)).toMatchObject({ chapter_id: 1302 })
})

it('shares a course from the title bar, which opens it as well', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=13', { as: '13800000004' })
  await phone.sees('免费看全部课时')
  await phone.tap('分享')
  await phone.misses('免费看全部课时')
})

it('likes a course without an error', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=5')
  await phone.tap(/^点赞/)
  await phone.rests()
  // An error would appear in a toast a moment later.
  await new Promise(done => setTimeout(done, 100))
  expect(phone.asked(courseApi.like)).toHaveLength(1)
  expect(phone.text()).not.toContain('出错啦')
})

it('opens the lesson after the last one that was watched to its end', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=3', { as: buyer })
  const video = await phone.element('video')
  video.dispatchEvent(new Event('ended'))
  await phone.reload()
  await phone.element('video')
  expect(phone.asked(courseApi.play).map(({ chapter_id }) => chapter_id)).toEqual([301, 302])
})

it('goes on with the same lesson after a login that had expired', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=3', { as: buyer })
  const video = await phone.element('video')
  video.dispatchEvent(new Event('ended'))
  const token = session.token.get()!
  session.token.set('expired')
  await phone.reload()
  await phone.sees('购买课程继续观看')
  await phone.tap('首页')
  session.token.set(token)
  await phone.back()
  await phone.element('video')
  expect(phone.asked(courseApi.play).map(({ chapter_id }) => chapter_id)).toEqual([301, 302])
})

it('shows that a video failed to load, then requests a new address with a tap', async () => {
  const phone = await open('plugins/businessSchool/details/details?courseId=3', { as: buyer })
  await phone.tap('目录')
  for (const again of ['点击重试', /看需求/]) {
    const video = await until(() => phone.top.querySelector('video') ?? expect.fail())
    const before = phone.asked(courseApi.play).length
    video.dispatchEvent(new Event('error'))
    await phone.sees('加载失败')
    await phone.tap(again)
    await until(() => expect(phone.top.querySelector('video')).toBeTruthy())
    expect(phone.asked(courseApi.play)).toHaveLength(before + 1)
  }
})

it('stays at a lesson from the contents when the mall sends only the first one with the course', async () => {
  const lessons = [1, 2].map(id => ({ id, name: `第${id}课`, video_length: '12:30', can_see: 1 }))
  answer(courseApi.detail, () => ({ course: { id: 3, name: '开店入门' }, chapter_list: lessons[0] }) as never)
  answer(courseApi.chapters, () => ({ list: [{ id: 0, name: '全部', chapter_list: lessons }] }))
  answer(courseApi.play, ({ chapter_id }) => ({ video_url: `/lesson-${chapter_id}.mp4` }))
  const phone = await open('plugins/businessSchool/details/details?courseId=3')
  await phone.tap('目录')
  await phone.tap(/^第2课/)
  const video = await phone.element('video[src*="2.mp4"]')
  video.dispatchEvent(new Event('ended'))
  await phone.reload()
  await phone.element('video[src*="2.mp4"]')
})
