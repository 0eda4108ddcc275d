import { expect, it, vi } from 'vitest'
import { answer } from '../../mall/answer'
import { DAY, startOfWeek } from '../../mall/clock'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { addMember, findMember } from '../../mall/members'
import { refundOrder, paidForGoods } from '../../mall/order-book'
import { findOrder } from '../../mall/orders'
import { settle } from '../../mall/shopping/cashier'
import { readSms } from '../../mall/sms'
import { deviceApi } from '../../src/server/device'
import { fundraisingApi } from '../../src/server/fundraising'
import { orderApi } from '../../src/server/order'
import { pensionApi } from '../../src/server/pension'
import { ReviewStatus } from '../../src/server/review-status'
import { say } from '../chains/say'
import { loses, open, until } from '../phone'

it('asks for help in four steps; only the owner sees the request until it is approved, and corrects a refused one', async () => {
  const phone = await open('plugins2/loveDonation/fundraisingCenter/setRaise', { as: '13800000005' })
  await phone.type('请输入疾病名称', '骨折')
  await phone.type('请输入您的手机号', '13800000005')
  await phone.tap('发送验证码')
  await phone.type('填写验证码', '1')
  await phone.tap('下一步')
  await phone.sees('验证码错误')
  await phone.type('填写验证码', readSms('13800000005')!)
  await phone.tap('下一步')
  await phone.tap('上一步')
  await phone.tap('下一步')
  await phone.type('请输入筹款金额', '20000')
  await phone.type('帮帮我！让身患癌症的我在人世上活下去！', '帮我站起来')
  await phone.reload()
  await phone.tap('下一步')
  await phone.tap('下一步')
  await phone.sees('患者姓名不能为空')
  await phone.type('请输入姓名', '苏木')
  await phone.type('请输入身份证号', '110101199001010011')
  await phone.tap('下一步')
  await phone.type('请输入你的职业', '老师')
  await phone.type('请输入您的真实收入', '80000')
  await phone.tap('确认')
  await phone.sees('帮我站起来')
  await phone.sees('申请中')
  expect(phone.asked(fundraisingApi.askForHelp)).toContainEqual(
    expect.objectContaining({ total_price: '20000', medical_prove_type: 1 }),
  )
  const other = await open('plugins2/loveDonation/fundraisingCenter/index', { as: '13800000006' })
  await other.sees('募捐排行')
  expect(other.text()).not.toContain('帮我站起来')
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  const later = await open('plugins2/loveDonation/fundraisingCenter/raiseList', { as: '13800000005' })
  await later.sees('驳回原因：请上传医疗证明后重新提交')
  await later.tap(/帮我站起来/)
  await later.tap('修改后重新提交')
  expect(await later.element('[placeholder="请输入疾病名称"]')).toHaveProperty('value', '骨折')
})

it('keeps a step open while its pictures upload, and drops them for another kind of certificate', async () => {
  const phone = await open('plugins2/loveDonation/fundraisingCenter/setRaise', { as: '13800000005' })
  await phone.type('请输入疾病名称', '骨折')
  await phone.type('请输入您的手机号', '13800000005')
  await phone.tap('发送验证码')
  await phone.rests()
  await phone.type('填写验证码', readSms('13800000005')!)
  await phone.tap('下一步')
  await phone.tap('下一步')
  phone.hold = true
  await phone.tap('点击上传')
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
  await phone.sees('上传中')
  await phone.tap('上一步')
  await phone.sees('图片正在上传，请稍候')
  await phone.tap('住院证明')
  await phone.tap('检查报告')
  await phone.misses('上传中')
  phone.hold = false
  phone.release(0)
  await phone.rests()
  expect(phone.top.querySelectorAll('.upload-grid img')).toHaveLength(0)
  await phone.tap('上一步')
  await phone.sees('需要筹多少钱')
})

it('shows a device password on a tap, the same one until it expires, and not in the address', async () => {
  const phone = await open('vorq/index/index?device_sn=1001')
  await phone.rests()
  expect(phone.asked(deviceApi.code)).toEqual([])
  await phone.tap('查看设备密码')
  await phone.sees(/设备密码 \d{6}/)
  const [, password] = /设备密码 (\d{6})/.exec(phone.text())!
  await phone.tap('已使用次数')
  await phone.sees('使用记录')
  await phone.back()
  await phone.rests()
  expect(phone.text()).toContain(password)
  expect(phone.address()).not.toContain(password)
  expect(
    new Set(
      phone
        .asked(deviceApi.code)
        .slice(1)
        .map(ask => ask.password),
    ),
  ).not.toContain('')
  // The page has closed meanwhile: the mall sends the same password.
  const later = await open('vorq/index/index?device_sn=1001')
  const used = () => /(\d+) ?已使用次数/.exec(later.text())![1]
  await later.tap('查看设备密码')
  await later.sees(password!)
  const before = used()
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 60_000)
  await later.back()
  const next = await open('vorq/index/index?device_sn=1001')
  await next.tap('查看设备密码')
  await next.sees(/设备密码 \d{6}/)
  expect(next.text()).not.toContain(password)
  expect(next.text()).toMatch(new RegExp(`${Number(before) + 1} ?已使用次数`))
})

it('loses the answer to a registration and to an application, then finds both at the mall', async () => {
  let phone = await open('vorq/reg/reg?store_id=2&device_sn=1002', { as: '13800000007' })
  await phone.rests()
  loses(phone, deviceApi.register)
  await phone.tap('确定')
  await phone.sees('设备编号：1002')
  await phone.rests()
  // A password may cost a treatment.
  expect(phone.asked(deviceApi.code)).toEqual([])

  phone = await open('plugins2/loveDonation/pension/apply', { as: '13800000006' })
  await phone.type('请输入真实姓名', '何景行')
  await phone.type('年', '1960')
  await phone.type('月', '5')
  await phone.type('日', '3')
  await phone.type('请填写联系电话', '13800000006')
  await phone.type('请填写通讯地址', '学院路 8 号')
  await phone.type('请输入身份证号', '110101196005030011')
  loses(phone, pensionApi.apply)
  await phone.tap('提交申请')
  await phone.sees('申请中')
})

it('opens the list of devices by itself, and offers to register one only after an empty answer', async () => {
  const owner = await open('vorq/index/index')
  await owner.sees('听泉健康仪（1001）')
  const phone = await open('vorq/index2/index2', { as: '13800000006' })
  await phone.sees('营销服务')
  phone.hold = true
  await phone.tap('健康设备')
  await phone.tap('选择设备')
  expect(phone.text()).not.toContain('您还未绑定任何设备')
  phone.hold = false
  await until(() => phone.release(1))
  await phone.sees('您还未绑定任何设备')
  await phone.tap('去绑定')
  await phone.sees('会员注册')
})

it('adds a purchase to the money raised, and takes it off again after a refund', async () => {
  const buyer = findMember('13800000001')!
  const raised = async () => {
    const { data } = await say(buyer, fundraisingApi.requests, { id: '1' } as never)
    return Number(data.list[0]!.cur_price)
  }
  const before = await raised()
  const goods_list = [{ id: 12, goods_attr_id: findGoods(12).skus[0]!.id, num: 1, cart_id: 0 }]
  const list = [{ mch_id: 0, goods_list, use_coupon_list: [], remark: '' }]
  const wish = { list, user_address_id: 0, use_score: 0, deduct_currencies: [], fundraising_id: '1' }
  const { data, msg } = await say(buyer, orderApi.submitDonation, wish as never)
  expect(msg).toBe('ok')
  const bought = findOrder(buyer, data.order_id)
  settle([bought])
  expect(await raised()).toBe(before + paidForGoods(bought))
  refundOrder(bought)
  expect(await raised()).toBe(before)
})

it('grants a node when birthday and identity card match, and pays its dividend on Mondays', async () => {
  const member = addMember('13900000019')
  const form = { name: '顾南', phone: '1', address: '1', id_card_front: '', id_card_back: '', id_card_hold: '' }
  const apply = (birthday: string) =>
    say(member, pensionApi.apply, { ...form, id_card: '110101196005030011', birthday })
  const later = (days: number) => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + days * DAY * 1000)
  // Begins on a Tuesday.
  vi.spyOn(Date, 'now').mockReturnValue((startOfWeek() + 8.5 * DAY) * 1000)
  const standing = async () => (await say(member, pensionApi.info, undefined)).data.info
  await apply('1960-5-4')
  later(0.01)
  expect(await standing()).toMatchObject({ valid_node: 0 })
  await apply('1960-5-3')
  expect((await apply('1960-5-3')).msg).toBe('您的申请正在审核中')
  later(0.01)
  expect(await standing()).toMatchObject({ valid_node: 1, bonus_price: '0.00' })
  later(7)
  expect(await standing()).toMatchObject({ bonus_price: '0.50' })
  expect(holding(member, 'income')).toBe(0.5)
})

it('loses the answer to a corrected application and does not take the refused one for it', async () => {
  const form = { name: '何景行', birthday: '1960-05-03', phone: '1', address: '1', id_card: '110101196005030011' }
  answer(pensionApi.application, () => ({ ...form, status: ReviewStatus.refused }) as never)
  answer(pensionApi.apply, () => null)
  const phone = await open('plugins2/loveDonation/pension/apply')
  loses(phone, pensionApi.apply)
  await phone.tap('提交申请')
  await phone.sees('网络不给力')
})
