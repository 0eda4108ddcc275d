import { within } from '@testing-library/dom'
import { expect, it } from 'vitest'
import { answer, refuse } from '../../mall/answer'
import { now } from '../../mall/clock'
import { entries, entryOf, findPeriod, newEntry, newTeam } from '../../mall/games/contest-book'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { cancelOrder, orders } from '../../mall/orders'
import { settle } from '../../mall/shopping/cashier'
import { contestApi } from '../../src/server/contest'
import { push } from '../../src/shell/stack'
import { open, type Phone } from '../phone'

const friend = findMember('13800000001')!
const runner = findMember('13800000006')!

async function payByBalance(phone: Phone) {
  await phone.tap('余额支付')
  await phone.tap('确认支付')
  await phone.typePassword()
}

it('enters a contest, then counts what friends buy through the help link until it is refunded', async () => {
  const before = holding(runner, 'balance')
  let phone = await open('plugins2/pk/personalPk?id=3&type=2', { as: runner.mobile })
  await phone.type('我的目标', '500')
  await phone.tap('我要参加（支付¥9.90）')
  await phone.sees('请阅读并同意《个人PK规则》')
  await phone.tap('我已阅读并同意')
  await phone.tap('我要参加（支付¥9.90）')
  await phone.find('余额支付')
  await phone.reload()
  await phone.find('余额支付')
  await phone.rests()
  phone.deaf = true
  await payByBalance(phone)
  await phone.sees('没有收到结果，可能已经成功')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('岁末销售冲刺赛(进行中)')
  expect(holding(runner, 'balance')).toBeCloseTo(before - 9.9)

  phone = await open(`plugins2/pk/toHelp?pk_share_user_id=${runner.id}&pk_activity_id=3&pk_activity_type=1`)
  await phone.sees('快来帮我助力啦')
  // The link still counts after a reload.
  await phone.reload()
  await push('pages/goods/detail', { proId: 49 })
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.sees('合计')
  await phone.tap('去支付')
  await phone.sees('确认支付')
  const [order] = orders(friend)
  settle([order!])

  phone = await open('plugins/pk/index', { as: runner.mobile })
  await phone.sees(/何景行 138\*\*\*\*0006 你的排名 ¥ 39/)
  await phone.tap('何景行')
  await phone.sees(/林小满 138\*\*\*\*0001 ¥ 39/)
  cancelOrder(order!)
  phone = await open('plugins/pk/index', { as: runner.mobile })
  await phone.sees(/你的排名 ¥ 0/)

  // The link names the member although the profile hadn't loaded yet.
  await phone.tap('你已报名，可分享活动或商城！')
  await phone.tap('分享')
  await phone.sees('链接已复制')
  expect(phone.asked(contestApi.reportShare)[0]!.url).toContain(`pk_share_user_id=${runner.id}`)
})

it('accepts, refuses and removes members of a team, which only its leader can do', async () => {
  // One place is left.
  findPeriod(5).perTeam = 3
  let phone = await open('plugins2/pk/teamDetailed?id=1&status=0&leader_user_id=1')
  await phone.tap('队员申请')
  await phone.tap('同意')
  await phone.sees('你确定通过【何景行】的加入申请吗？')
  await phone.tap('同意')
  await phone.misses('何景行')
  await phone.tap('我的战队')
  await phone.sees('何景行')
  await phone.misses('现在可以拉人入队')
  expect(phone.asked(contestApi.accept)).toHaveLength(1)
  await phone.user.click(within((await phone.find('何景行')).closest<HTMLElement>('.person-row')!).getByText('踢出'))
  await phone.tap('同意')
  await phone.misses('何景行')
  await phone.sees('现在可以拉人入队')
  await phone.tap('队员申请')
  await phone.tap('拒绝')
  await phone.sees('你确定拒绝【')
  await phone.tap('拒绝')
  await phone.sees('暂无数据')
  expect(phone.asked(contestApi.refuse)).toHaveLength(1)

  phone = await open('plugins2/pk/teamDetailed?id=5', { as: runner.mobile })
  await phone.tap('我要加入战队')
  await phone.sees('正在审核')
  expect(phone.asked(contestApi.team)).toHaveLength(1)

  // Another member's address claims that they are the leader.
  phone = await open('plugins2/pk/teamDetailed?id=1&status=0&leader_user_id=7', { as: '13800000007' })
  await phone.tap('队员申请')
  await phone.sees('只有队长可以操作')
})

it('submits a refused team again without a second fee, then withdraws it and gets the fee back', async () => {
  const leader = findMember('13800000001')!
  const before = holding(leader, 'balance')
  const phone = await open('plugins2/pk/registerLeader?type=team&id=6')
  await phone.type('战队名称', '元宵灯火队')
  await phone.type('我的目标', '8000')
  await phone.type('联系电话', leader.mobile)
  await phone.tap('添加图片')
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  await phone.user.upload(field, new File(['picture'], 'code.png', { type: 'image/png' }))
  await phone.tap('我已阅读并同意')
  await phone.tap('重新提交')
  await phone.sees('请在活动首页查看报名结果')
  expect(holding(leader, 'balance')).toBe(before)

  // The answer to the withdrawal is lost.
  entryOf(leader.id, findPeriod(6))!.team!.isRefused = true
  const home = await open('plugins/pk/index')
  await home.tap('PK战队')
  await home.tap('选择活动期数')
  await home.tap('元宵战队销售赛')
  await home.tap('确定')
  await home.find('取消申请')
  home.deaf = true
  await home.tap('取消申请')
  await home.tap('确定')
  await home.sees('未能更新')
  home.deaf = false
  await home.tap('点击重试')
  await home.sees('我要创建战队')
  expect(holding(leader, 'balance')).toBeCloseTo(before + 19.9)
})

it('withdraws a refused team after the contest and gets the fee back', async () => {
  const contest = findPeriod(6)
  const team = { ...newTeam('元宵灯火队', friend.id, friend.mobile, ''), isRefused: true }
  entries().unshift({ ...newEntry(contest, friend.id, '8000', team), paidAt: now() })
  contest.from = contest.to = now() - 1
  const before = holding(friend, 'balance')
  const phone = await open('plugins/pk/index')
  await phone.tap('PK战队')
  await phone.tap('选择活动期数')
  await phone.tap('元宵战队销售赛')
  await phone.tap('确定')
  await phone.misses('确定')
  await phone.sees('活动已结束')
  await phone.tap('取消申请')
  await phone.tap('确定')
  await phone.sees('申请已取消')
  expect(holding(friend, 'balance')).toBeCloseTo(before + contest.price)

  const form = await open('plugins2/pk/registerLeader?type=team&id=6')
  await form.sees('活动已结束')
  await form.misses('我要参加')
})

it('accepts an invitation into a team after adding a phone number', async () => {
  const asked: unknown[] = []
  answer(
    contestApi.acceptInvitation,
    ({ team_id }) => (asked.push(team_id), asked.length > 1 ? null : refuse('请先绑定手机号', 2)),
  )
  const phone = await open('plugins2/pk/myJoin?pk_team_id=2&pk_share_user_id=3&pk_activity_type=2')
  await phone.rests()
  await phone.tap('我要加入')
  await phone.sees('绑定手机')
  await phone.back()
  await phone.tap('我要加入')
  await phone.sees('PK排行榜')
  expect(asked).toEqual([2, 2])
})
