import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { identityApi } from '../../src/server/identity'
import { orderApi } from '../../src/server/order'
import { supplyRefundApi } from '../../src/server/supply-refund'
import { back, push } from '../../src/shell/stack'
import { lineId, orderId, orderOf } from '../orders'
import { open, type Phone } from '../phone'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())
const merchantThinks = () => vi.setSystemTime(Date.now() + 10_000)

async function addPicture(phone: Phone) {
  await phone.tap('上传凭证')
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  await phone.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
}

async function choose(phone: Phone, row: string, option: string) {
  await phone.tap(row)
  await phone.tap(option)
  await phone.tap('确定')
}

it('refunds an unshipped line after one request with a reason and pictures', async () => {
  const member = findMember('13800000002')!
  const before = holding(member, 'balance')
  const { name, total_original_price: price } = orderOf(member.mobile, 3).detail![0]!.goods_info
  const phone = await open(`pages/order/refund/type?id=${lineId(member.mobile, 3)}`, { as: member.mobile })
  await phone.tap('我要退款(无需退货)')
  await phone.tap('提交')
  await phone.sees('请选择退款原因')
  await choose(phone, '货物状态', '未收到货')
  await choose(phone, '退款原因', '不想要了')

  phone.hold = true
  await addPicture(phone)
  await phone.tap('提交')
  await phone.sees('图片正在上传，请稍候')
  phone.release(0)
  phone.hold = false
  await phone.rests()
  phone.offline = true
  await addPicture(phone)
  await phone.sees('上传失败')
  phone.offline = false
  await phone.tap('提交')
  await phone.sees('上传图片失败')
  await phone.tap('删除图片2')
  // Phones with little memory reload the page when the camera opens.
  await phone.reload()

  const submit = await phone.find('提交')
  await phone.user.click(submit)
  await phone.user.click(submit)
  await phone.sees('已收到您的售后退款信息，请耐心等待商家审核~')
  await phone.tap('返回首页')
  await phone.sees('我的订单')
  expect(phone.asked(orderApi.requestRefund)).toEqual([
    {
      order_detail_id: lineId(member.mobile, 3),
      type: '0',
      is_receipt: '0',
      reason: '不想要了',
      refund_price: price,
      refund_type: 0,
      remark: '',
      pic_list: [expect.stringContaining('upload')],
    },
  ])

  merchantThinks()
  const list = await open('pages/order/refund/list', { as: member.mobile })
  await list.sees('已退款')
  await list.sees(name)
  expect(holding(member, 'balance')).toBe(before + Number(price))
})

it('refunds shipped products after the buyer has entered the return parcel', async () => {
  const member = findMember('13800000003')!
  const before = holding(member, 'balance')
  const line = lineId(member.mobile, 1)
  const phone = await open(`pages/order/refund/refund?id=${line}&status=1`, { as: member.mobile })
  await choose(phone, '退款原因', '质量问题')
  await phone.tap('提交')
  await phone.sees('已收到您的售后退款信息')
  expect(phone.asked(orderApi.requestRefund)[0]).toMatchObject({ type: '1', is_receipt: -1, refund_type: 0 })

  merchantThinks()
  const detail = await open(`pages/order/refund/detail?id=${line}`, { as: member.mobile })
  await detail.tap('填写完成')
  await detail.sees('请选择快递公司')
  await detail.tap('请选择您的快递公司')
  await detail.tap('云雀快运')
  await detail.leaveAndReload()
  await detail.type(/快递单号/, ' YQ 2026 0101')
  await detail.tap('填写完成')
  await detail.sees(/快递公司 云雀快运 快递单号 YQ20260101/)
  expect(holding(member, 'balance')).toBe(before)

  merchantThinks()
  await (await open(`pages/order/refund/detail?id=${line}`, { as: member.mobile })).sees('已退款')
  expect(holding(member, 'balance')).toBe(
    before + Number(orderOf(member.mobile, 1).detail![0]!.goods_info.total_original_price),
  )
})

it('checks all answers that the supply chain requires, the reason first', async () => {
  const phone = await open(`pages/order/detail?orderId=${orderId('13800000004', 8)}`, { as: '13800000004' })
  await phone.tap('退换')
  const steps: [string, () => Promise<void>][] = [
    ['请选择退款原因', () => choose(phone, '退款原因', '发错货')],
    ['请选择售后方式', () => choose(phone, '售后方式', '退货')],
    ['请选择取件方式', () => choose(phone, '取件方式', '上门取件')],
    ['请选择包装情况', () => choose(phone, '包装情况', '包装完整')],
    ['请填写退款说明', () => phone.type(/退款说明/, '颜色不对')],
    ['请上传凭证', () => addPicture(phone)],
  ]
  for (const [missing, give] of steps) {
    await phone.tap('提交')
    await phone.sees(missing)
    await give()
  }
  await phone.rests()
  expect(phone.asked(identityApi.upload)).toEqual([])
  await phone.tap('提交')
  await phone.sees('已收到您的售后退款信息')
  expect(phone.asked(supplyRefundApi.submit)).toEqual([
    {
      order_detail_id: lineId('13800000004', 8),
      vouchers: expect.stringMatching(/^\["[^"]*upload-\d+"\]$/) as string,
      reasonsDescription: '颜色不对',
      reasonsTypeCode: '30',
      serviceTypeCode: '10',
      pickTypeCode: '10',
      packageTypeCode: '20',
    },
  ])

  merchantThinks()
  const detail = await open(`pages/order/refund/detail?id=${lineId('13800000004', 8)}`, { as: '13800000004' })
  await detail.sees('同意')
  const paid = Number(orderOf('13800000004', 8).detail![0]!.goods_info.total_original_price)
  expect(detail.text()).toContain(`退款原因 发错货 退款金额 ¥${paid} 申请件数 1`)

  const bare = await open(`pages/order/refund/detail?id=${lineId('13800000004', 8)}`, {
    as: '13800000004',
    manner: 'bare',
  })
  await bare.sees('同意')
  expect(bare.text()).not.toContain('NaN')
})

it('requests a refused refund again, with a picture', async () => {
  const as = '13800000005'
  const line = lineId(as, 1)
  let phone = await open(`pages/order/refund/refund?id=${line}&status=0`, { as })
  await choose(phone, '货物状态', '已收到货')
  await choose(phone, '退款原因', '质量问题')
  await phone.tap('提交')
  await phone.sees('已收到您的售后退款信息')
  merchantThinks()

  phone = await open(`pages/order/refund/detail?id=${line}`, { as })
  await phone.sees('退款已拒绝')
  await phone.tap('重新申请')
  await phone.tap('我要退款(无需退货)')
  await choose(phone, '货物状态', '已收到货')
  await choose(phone, '退款原因', '质量问题')
  await addPicture(phone)
  await phone.rests()
  await phone.tap('提交')
  await phone.sees('已收到您的售后退款信息')
  merchantThinks()
  back()
  await phone.sees('已退款')
  expect(phone.text()).not.toContain('重新申请')
})

it.each([
  ['refund', /退款说明/, `pages/order/refund/refund?id=${lineId('13800000001', 3)}&status=0`],
  ['review', /说说你的使用心得/, `pages/order/comment/edit?id=${orderId('13800000001', 4)}`],
])('asks before a long text of a %s is thrown away', async (_, field, address) => {
  const phone = await open(address)
  await phone.type(field, '收到时外包装已经破了，'.repeat(5))
  await phone.back()
  await phone.sees('填写的内容不会保留')
})

it('asks before a prize is given back for nothing', async () => {
  const as = '13800000006'
  orderOf(as, 3).total_pay_price = '0.00'
  const phone = await open(`pages/order/refund/refund?id=${lineId(as, 3)}&status=0`, { as })
  await phone.tap('提交')
  await phone.sees('退款金额为¥0.00')
  await phone.tap('取消')
  expect(phone.asked(orderApi.requestRefund)).toEqual([])
})

it('shows that a refund does not exist, then goes back', async () => {
  const phone = await open('pages/order/list')
  await phone.sees('没有更多了')
  await push('pages/order/refund/detail', { id: 999 })
  await phone.sees('没有找到售后申请')
  await phone.sees('我的订单')
})
