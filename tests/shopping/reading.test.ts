import { expect, it, vi } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { findMember } from '../../mall/members'
import { articleApi } from '../../src/server/article'
import { orderApi } from '../../src/server/order'
import { topicApi } from '../../src/server/topic'
import { session } from '../../src/session/session'
import { noteChange } from '../../src/shell/changes'
import { open, stopClock, until } from '../phone'

it('shows the topics of the last chosen category, page by page', async () => {
  const phone = await open('pages/topic/list?type=77')
  await phone.tap('加载更多')
  await phone.sees('没有更多了')
  phone.hold = true
  await phone.tap('居家')
  await phone.tap('数码')
  phone.release(1)
  await phone.sees('第一台笔记本电脑怎么挑')
  phone.release(0)
  await phone.rests()
  expect(phone.text()).not.toContain('客厅')
  expect(phone.asked(topicApi.list).map(({ type, page }) => [type, page])).toEqual([[1, 1], [1, 2], [3, 1], [5, 1]]) // prettier-ignore
  phone.hold = false
  await phone.tap(/第一台笔记本/)
  await phone.find('播放视频')
  await phone.find('11英寸手写平板电脑')
  expect(document.title).toBe('第一台笔记本电脑怎么挑')

  // The list stays at the chosen category when it is reloaded after a change.
  noteChange()
  await phone.back()
  await phone.rests()
  expect(phone.text()).not.toContain('客厅')
})

it('opens the topics with the category of a link', async () => {
  const phone = await open('pages/topic/list?type=4')
  await phone.sees('一只铸铁锅能做多少道菜')
  expect(phone.text()).not.toContain('羽绒服')
})

it.each([
  ['2', '"2"', '周一航'],
  ['', null, undefined],
  ['2;drop', null, undefined],
])('shows an article shared by "%s"', async (pid, kept, sharer) => {
  const phone = await open('pages/article/list')
  await phone.sees('年终好物季')
  session.referrer.set('5')
  await phone.tap(/年终好物季/)
  await phone.sees('怎么买最划算')
  expect(session.referrer.get()).toBe('5')

  // Unlike a tap in the list, a link without a sharer removes the stored one.
  history.replaceState(null, '', `#/pages/article/detail?id=1&pid=${encodeURIComponent(pid)}`)
  await phone.reload()
  await phone.sees('怎么买最划算')
  expect(localStorage.getItem('pid')).toBe(kept)
  if (sharer) expect(phone.text()).toContain(sharer)
  else expect(phone.text()).not.toContain('138')
})

it.each([
  ['', '', '请输入正确的手机号'],
  ['', '13900000000', '请输入姓名'],
  ['苏木', '139', '请输入正确的手机号'],
])('refuses an application with "%s", "%s"', async (name, mobile, why) => {
  const phone = await open('pages/goods/memberUpgrade')
  if (name) await phone.type('请输入姓名', name)
  if (mobile) await phone.type('请输入手机号码', mobile)
  await phone.tap('保存')
  await phone.sees(why)
  expect(phone.asked(orderApi.applyForLevel)).toEqual([])
})

it('applies for a member level once, then shows the decision', async () => {
  const as = '13800000005'
  const member = findMember(as)!
  const stateAfter = async (member_level: string) => {
    const phone = await open(`pages/goods/memberUpgrade?member_level=${member_level}`, { as })
    await phone.type('请输入姓名', '苏木')
    await phone.type('请输入手机号码', as)
    const save = await phone.find('保存')
    stopClock()
    await Promise.all([phone.user.click(save), phone.user.click(save)])
    await phone.sees('工作人员2-3个工作日完成审核')
    expect(phone.asked(orderApi.applyForLevel)).toEqual([
      { name: '苏木', mobile: as, remark: '', goods_id: '', member_level },
    ])
    await (await open('pages/goods/subFail', { as })).sees('正在审核中')
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
    return open('pages/goods/subFail', { as })
  }
  const refused = await stateAfter('2')
  await refused.sees('原因：请先成为银卡会员')
  await refused.tap('重新填写')
  await refused.find('保存')
  expect(refused.address()).toBe('/pages/goods/memberUpgrade?member_level=2')

  const granted = await stateAfter('1')
  await granted.sees('审核通过')
  expect(granted.text()).not.toContain('重新填写')
  expect(member.level).toBe(1)
})

it('goes back when the mall refuses the articles', async () => {
  answer(articleApi.list, () => refuse('文章栏目已关闭'))
  const phone = await open('pages/article/list')
  await phone.sees('文章栏目已关闭')
  await until(() => expect(phone.address()).toBe('/pages/index/index'))
})
