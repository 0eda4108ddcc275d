import { expect, it, vi } from 'vitest'
import { answer } from '../../mall/answer'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { redPacketApi } from '../../src/server/red-packet'
import { session } from '../../src/session/session'
import { loses, open, type Phone, until } from '../phone'

const cents = (text: string | undefined) => Math.round(Number(text) * 100)
const left = (phone: Phone) => cents(/红包余额：([\d.]+)/.exec(phone.text())?.[1])

it('grabs a red packet after a refusal, then the balance has it and the refusal is gone', async () => {
  const member = findMember('13800000003')!
  const balance = holding(member, 'balance')
  const phone = await open('mch/red_packet/index?responseStatus=false&responseMsg=手气不佳', {
    as: member.mobile,
    isHanded: true,
  })
  await phone.sees('今日还可领取3次')
  // Texts from a link aren't shown as the mall's.
  expect(phone.text()).toContain('领取失败')
  const before = left(phone)
  for (const rest of [2, 1, 0]) {
    // The answer gets lost, but the member has the red packet.
    const isLost = () => rest === 1 && phone.calls.at(-1)?.path === redPacketApi.grab.path
    Object.defineProperty(phone, 'deaf', { get: isLost, configurable: true })
    await phone.tap('领红包')
    await phone.sees(`今日还可领取${rest}次`)
  }
  expect(phone.text()).not.toContain('领取失败')
  expect(before - left(phone)).toBe(cents(String(holding(member, 'balance') - balance)))
  await phone.tap('邀请好友')
  await phone.sees('领到的红包直接存入余额')
})

it("shares a red packet after its key's answer was lost, then the link has the key", async () => {
  const phone = await open('mch/red_packet/index', { as: '13800000003' })
  loses(phone, redPacketApi.shareInfo)
  await phone.rests()
  const share = vi.fn(async (_card: ShareData) => {})
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { share }))
  await phone.tap('分享')
  await until(() => expect(share).toHaveBeenCalled())
  expect(share.mock.calls[0]![0].url).toMatch(/share_key=[\w-]+&pid=3$/)
})

it.each([
  ['12', '12'],
  ['1%0A2', undefined],
])('opens a shared red packet with pid %s, then the referrer is %s', async (pid, kept) => {
  const phone = await open(`mch/red_packet/index?share_key=abc&pid=${pid}`, { as: '13800000003' })
  // The member has no chances left, and shared red packets offer no invitation.
  await phone.sees('去购物')
  expect(phone.asked(redPacketApi.grabResult)[0]).toMatchObject({ share_key: 'abc', recvie_user_id: 3 })
  expect(session.referrer.get()).toBe(kept)
})

it.each([
  ['mch/red_packet/giftFriend', '转出金额', '请填写转出金额', '可转余额不能超过66.60', '10.00'],
  ['mch/red_packet/toBalance', '转出红包数量', '请填写转出余额', '可转余额不能超过56.60', '20.00'],
])('%s moves an available amount once', async (path, label, none, excess, moved) => {
  const friend = findMember('13800000005')!
  const phone = await open(path)
  if (path.endsWith('giftFriend')) {
    await phone.type('好友ID', '4')
    await phone.tap('搜索')
    await phone.sees('陈默')
    await phone.type('好友ID', '5')
    await phone.misses('陈默')
    await phone.tap('搜索')
    await phone.sees('苏木')
  }
  for (const [text, word] of [
    ['0', none],
    ['-5', none],
    ['66.61', excess],
  ] as const) {
    await phone.type(label, text)
    await phone.tap('确定')
    await phone.sees(word)
  }
  await phone.type(label, '10{Enter}')
  await phone.rests()
  expect(phone.asked(redPacketApi.move)).toEqual([])
  const button = await phone.find('确定')
  await phone.user.click(button)
  if (path.endsWith('giftFriend')) await phone.tap('确定')
  await phone.sees(/转入成功|兑换成功/)
  await phone.user.click(button)
  await phone.sees('转入成功')
  expect(phone.asked(redPacketApi.move)).toHaveLength(1)
  expect(holding(friend, 'red_packet')).toBe(10)

  const account = await open('mch/red_packet/totalPacket')
  await account.sees(`激活转余额 ${moved}`)
  const lines = [...account.top.querySelectorAll('.ledger-row b')].map(line => cents(line.textContent!))
  const held = /激活红包 ([\d.]+)/.exec(account.text())?.[1]
  expect(lines.reduce((sum, line) => sum + line, 0)).toBe(cents(held))
})

it("opens red packets after the day's end, then is sent shopping", async () => {
  answer(redPacketApi.grabResult, () => ({
    start_time: '2020-01-01 08:00:00',
    end_time: '2020-01-01 22:00:00',
    today_already_grab_num: 12_345,
    user_can_grab_times: 3,
    user_red_packet_money: 12_345,
    grab_list: { list: [], page_count: 1 },
  }))
  const phone = await open('mch/red_packet/index?responseMsg=来晚了', { isHanded: true })
  await phone.sees('已过今日领取时间')
  await phone.sees('红包余额：1w')
  expect(phone.text()).toContain('领取失败')
  expect(phone.text()).not.toContain('距离')
  await phone.tap('去购物')
  await phone.misses('领取失败')
  expect(phone.address()).toBe('/pages/index/index')
})
