import { expect, it, vi } from 'vitest'
import { chains, statusOf } from '../../mall/chains/chains'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { merchants } from '../../mall/merchants'
import { findOrder, pickupCode } from '../../mall/orders'
import { closeDraft, emptyDraft, startDraft } from '../../src/areas/chains/editing/draft'
import { publishRequest } from '../../src/areas/chains/editing/publish-request'
import { draftOfOffer, inUnit } from '../../src/areas/chains/editing/supplier-offer'
import { chainApi, ChainStatus } from '../../src/server/chain'
import { chainGoodsApi } from '../../src/server/chain-goods'
import { goodsApi } from '../../src/server/goods'
import { orderApi } from '../../src/server/order'
import { paymentApi } from '../../src/server/payment'
import { supplierOfferApi } from '../../src/server/supplier-offer'
import { dateFormat } from '../../src/shared/texts/time'
import { push, restart } from '../../src/shell/stack'
import { open, type Phone, until } from '../phone'
import { say } from './say'

async function takeMoment(phone: Phone, label: string) {
  await phone.user.click(await phone.find(label))
  await phone.tap('下一步')
  await phone.tap('确定')
  await phone.misses('下一步')
}

it('copies a chain and publishes it once, even when the answer is lost', async () => {
  const phone = await open('plugins3/Solitaire/add_solitaire/add_solitaire')
  await phone.rests()
  await phone.tap('发布接龙')
  await phone.sees('团购活动标题不能为空')

  await phone.tap('复制已有接龙')
  await phone.rests()
  await phone.tap('复制接龙')
  await phone.rests()
  const copied = chains()[0]!
  await phone.type('请输入团购活动标题', '再来一次')
  await phone.tap('发布接龙')
  await phone.sees('请选择物流方式')

  await phone.tap('物流方式')
  await phone.rests()
  await phone.tap('顾客自提')
  await phone.tap('确定')
  await phone.sees('请选择自提地点')
  await phone.tap('未设置')
  await phone.rests()
  await phone.tap(/^满满花店/)
  await phone.tap('确定')
  await phone.sees('满满花店')
  await phone.tap('确定')
  await phone.rests()

  await phone.tap('物流方式')
  await phone.rests()
  await phone.tap('满满花店')
  await phone.rests()
  await phone.tap(/^文三路小区东门/)
  await phone.tap('确定')
  await phone.back()
  await phone.sees('修改不会保留')
  await phone.tap('确定')
  await phone.rests()
  await takeMoment(phone, '开始')
  await takeMoment(phone, '结束')

  phone.deaf = true
  await phone.tap('发布接龙')
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('再来一次')
  // The list has replaced the editor, whose draft is kept and marked as sent.
  await restart('plugins3/Solitaire/add_solitaire/add_solitaire')
  await phone.tap('发布接龙')
  await until(() => expect(phone.address()).toContain('details/details'))
  expect(phone.asked(chainGoodsApi.publish)).toHaveLength(1)
  const [made, next] = chains()
  expect(next).toBe(copied)
  expect(made).toMatchObject({
    owner: 1,
    title: '再来一次',
    delivery: { open_postage: 0, open_pick_up: 1, pick_up_id: 2 },
  })
  expect(made!.goods.map(({ goods }) => goods.name)).toEqual(copied.goods.map(({ goods }) => goods.name))
  expect(made!.goods[0]!.goods).not.toBe(copied.goods[0]!.goods)
})

it('keeps a long description that the mall has stored, and asks before a new one is lost', async () => {
  const goods = chains().find(({ owner }) => owner === 2)!.goods[0]!
  goods.detail = '甜'.repeat(2100)
  const phone = await open('plugins3/Solitaire/released/index', { as: '13800000002' })
  await phone.tap(/^周末草莓拼单/)
  await phone.tap('奶油草莓 两斤装')
  await phone.tap('编辑详情')
  await phone.sees('2100/2000')
  await phone.type('请输入商品描述', '脆'.repeat(50))
  await phone.tap('返回')
  await phone.sees('确定离开吗')
  await phone.tap('取消')
  await phone.leaveAndReload()
  await phone.tap('确定')
  await until(() => expect(goods.detail).toBe('脆'.repeat(50)))
})

it('splits the price of a box between supplier and organiser, and refuses prices below the cost', async () => {
  const [organiser, buyer, supplier] = [findMember('13800000001')!, findMember('13800000003')!, merchants[2]!]
  const { data: offer } = await say(organiser, supplierOfferApi.detail, { group_call_role_id: 1, activity_id: 1 })
  const draft = draftOfOffer(offer, 1)
  draft.start = dateFormat(Date.now())
  draft.delivery = { byCourier: false, byPickup: true, defaultType: 2, point: { id: 2, name: '' } }
  const [box, ...others] = draft.goods[0]!.skus!
  expect(Number(draft.goods[0]!.price)).toBe(Math.min(...[box!, ...others].map(({ price }) => Number(price))))
  const selling = (price: string) => {
    draft.goods[0]!.skus = [{ ...box!, price }, ...others]
    return say(organiser, chainGoodsApi.publish, publishRequest(draft))
  }
  expect((await selling('53.99')).msg).toBe('原味6件的价格不能低于54.00')
  const { data: relay_id } = await selling('72.00')
  expect(inUnit(inUnit(box!, 2), 1)).toEqual(box)

  const { goods } = chains()[0]!.goods[0]!
  const line = {
    id: goods.id,
    goods_attr_id: goods.skus[0]!.id,
    num: 1,
    cart_id: 0,
    minimum_num: 1,
    restriction_num: 9,
  }
  const way = { send_type: 'offline' } as const
  const buy = async () => {
    const { data: placed } = await say(buyer, chainApi.submit, {
      list: [{ mch_id: 0, goods_list: [line], remark: '', ...way, delivery: [way] }],
      relay_id,
      store_id: 2,
      relay_type: 3,
      user_address_id: 0,
    })
    const union_id = placed.queue_id
    await say(buyer, paymentApi.pay, { union_id, pay_type: 'balance', transaction_password: '123456' })
    return findOrder(buyer, placed.order_id)
  }
  const before = [holding(organiser, 'income'), holding(supplier, 'balance')]
  const bought = await buy()
  await say(organiser, chainApi.handOver, { id: bought.id, pick_code: pickupCode(bought) })
  await say(organiser, chainApi.settings, undefined)
  expect(holding(organiser, 'income')).toBeCloseTo(before[0]! + 18)
  expect(holding(supplier, 'balance')).toBeCloseTo(before[1]! + 54)

  // Returns go to the supplier, who accepts them without asking the organiser.
  const had = holding(buyer, 'balance')
  const unwanted = await buy()
  const phone = await open(`plugins3/Solitaire/order/orderDetails?orderId=${unwanted.id}`, { as: buyer.mobile })
  await phone.rests()
  await phone.tap('退款')
  await until(() => expect(phone.address()).toContain('pages/order/refund/type'))
  const wish = {
    type: '0',
    is_receipt: 0,
    reason: '不想要了',
    remark: '',
    refund_price: '72.00',
    refund_type: 0,
  } as const
  await say(buyer, orderApi.requestRefund, { ...wish, order_detail_id: unwanted.detail![0]!.id, pic_list: [] })
  vi.setSystemTime(Date.now() + 6000)
  await say(buyer, chainApi.settings, undefined)
  expect(holding(buyer, 'balance')).toBe(had)
  expect(holding(supplier, 'balance')).toBeCloseTo(before[1]! + 54)
})

it('starts a new chain with an empty editor after another one was left unsaved', async () => {
  // Discards the draft of the tests before.
  closeDraft({ keep: false })
  const phone = await open('plugins3/Solitaire/released/index', { as: '13800000002' })
  await phone.tap('接龙管理')
  await phone.tap('修改接龙信息')
  await phone.sees('商品信息')
  expect(phone.text()).not.toContain('复制已有接龙')
  await restart('plugins3/Solitaire/add_solitaire/add_solitaire')
  await phone.find('复制已有接龙')
})

it('searches the products of the mall, and takes one into a new chain', async () => {
  closeDraft({ keep: false })
  const phone = await open('plugins3/Solitaire/add_solitaire/add_solitaire')
  await phone.tap('去商品库导入')
  await phone.element('li [role=checkbox]')
  await phone.tap('搜索')
  await until(() => expect(phone.top.querySelector('li [role=checkbox]')).toBeNull())
  await phone.type('输入你要搜索的内容', '马克杯')
  await phone.tap('搜索')
  await until(() => expect(phone.asked(goodsApi.list).at(-1)).toMatchObject({ keyword: '马克杯' }))
  await phone.rests()
  await phone.tap('全选')
  await phone.tap('确认')
  await phone.sees('自卖商品')
  expect([...phone.top.querySelectorAll('input')].map(({ value }) => value).join()).toContain('手作陶瓷马克杯')
})

it('saves a chain without restoring stock that was sold meanwhile, and without reopening it', async () => {
  closeDraft({ keep: false })
  const phone = await open('plugins3/Solitaire/released/index', { as: '13800000002' })
  await phone.tap('接龙管理')
  await phone.tap('修改接龙信息')
  await phone.sees('商品信息')
  const kinds = chains().flatMap(({ goods }) => goods.flatMap(one => one.goods.skus))
  for (const kind of kinds) if (kind.stock) kind.stock--
  const left = kinds.map(({ stock }) => stock)
  const mine = chains().find(({ id }) => phone.address().includes(`relayId=${id}`))!
  await say(findMember('13800000002')!, chainApi.end, { id: mine.id })
  await phone.tap('发布接龙')
  await until(() => expect(phone.asked(chainGoodsApi.publish)).toHaveLength(1))
  await phone.rests()
  expect(kinds.map(({ stock }) => stock)).toEqual(left)
  expect(statusOf(mine)).toBe(ChainStatus.ended)
})

it('changes a pickup point, and deletes another', async () => {
  const phone = await open('plugins3/Solitaire/point_my/index')
  await phone.tap('编辑满满花店')
  await phone.type('请输入自提点名称', '满满花店西门')
  await phone.tap('确定')
  await phone.sees('满满花店西门')
  await phone.tap('删除文三路小区东门')
  await phone.tap('确定')
  await phone.misses('文三路小区东门')
})

it('goes back from an editor and is asked about what a side page and a reload have left in it, but not about a copy or blank products', async () => {
  closeDraft({ keep: false })
  const phone = await open('plugins3/Solitaire/released/index')
  await startDraft({ ...emptyDraft(), title: '大棚草莓，现摘现送'.repeat(10) })
  await push('plugins3/Solitaire/add_solitaire/add_solitaire')
  await phone.sees('商品信息')
  await phone.back()
  await phone.misses('商品信息')

  await push('plugins3/Solitaire/add_solitaire/add_solitaire')
  for (let count = 0; count < 6; count++) await phone.tap('添加新商品')
  await phone.back()
  await phone.misses('商品信息')

  await push('plugins3/Solitaire/add_solitaire/add_solitaire')
  await push('plugins3/Solitaire/solitaire_details/solitaire_details', { index: 0 })
  await phone.type('请输入商品描述', '现摘的苹果，'.repeat(10))
  await phone.back()
  await phone.sees('商品信息')
  await phone.reload()
  await phone.sees('商品信息')
  await phone.back()
  await phone.sees('离开后，填写的内容不会保留')
})
