import { expect, it } from 'vitest'
import { addresses } from '../../mall/addresses'
import { answer, refuse } from '../../mall/answer'
import { allUnitsHeld } from '../../mall/cloud-inventory/agents'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { readSms } from '../../mall/sms'
import { cloudInventoryApi } from '../../src/server/cloud-inventory'
import { stockAgentApi } from '../../src/server/stock'
import { open, until } from '../phone'

const upper = '13800000001'
const lower = '13800000002'
const ci = 'plugins/extensions/cloudInventory'

/** The figures of an agent's home: units, and pending and settled income together. */
async function home(as: string) {
  const phone = await open(`${ci}/index`, { as })
  await phone.sees('已结算收益')
  const [, units, frozen, settled] = /(-?[\d.]+) ?云库存 .*?([\d.]+) ?待结算货款 .*?([\d.]+) ?已结算收益/.exec(
    phone.text(),
  )!
  return { units: Number(units), money: Number(frozen) + Number(settled) }
}

/** The sum of all lines of a log. */
async function logged(as: string, log: string, query: string[]) {
  let sum = 0
  for (const which of query) {
    const phone = await open(`${ci}/${log}?${which}`, { as })
    await phone.rests()
    while (!phone.text().includes('没有更多了') && !phone.text().includes('暂无数据')) {
      await phone.tap('加载更多')
      await phone.rests()
    }
    for (const line of document.querySelectorAll('.ledger-row .much b')) sum += Number(line.textContent)
  }
  return sum
}
const units = (as: string) => logged(as, 'inventoryDetails/inventoryDetails', ['index=0', 'index=1'])
const money = (as: string) => logged(as, 'capitalDetails/capitalDetails', ['changes_dir=1', 'changes_dir=2'])

it('restocks, hands over and picks up: figures and logs of both agents agree', async () => {
  findMember(lower)!.paymentPassword = '123456'
  const [above, below] = [await home(upper), await home(lower)]
  const purse = holding(findMember(lower)!, 'balance')

  // The upper agent gets the price, and the mall's award of 2 %.
  let phone = await open(`${ci}/replenish/replenish?goodsId=5`, { as: lower })
  await phone.type('请填写补货数量', '2')
  await phone.sees(/¥ ?94 ?\.80/)
  await phone.tap('确定')
  await phone.typePassword()
  await phone.sees('补货成功')
  expect(holding(findMember(lower)!, 'balance')).toBeCloseTo(purse - 94.8, 2)

  phone = await open(`${ci}/distribution/distribution?goods_id=1`, { as: upper })
  await phone.type('请输入用户ID', '2')
  await phone.sees('周一航')
  await phone.type('请填写配货数量', '1.5')
  await phone.tap('确定')
  await phone.sees('请输入正确的数量')
  await phone.type('请填写配货数量', '3')
  await phone.tap('确定')
  await phone.sees('配货成功')

  const book = addresses(findMember(upper)!)
  book.unshift({ ...book[0]!, id: 76, detail: '旧家 1 号', is_default: 0 })
  phone = await open(`${ci}/pickUpGoods/pickUpGoods?goods_id=1`, { as: upper })
  await phone.sees('文三路')
  await phone.type('请填写提货数量', '4')
  await phone.tap('确定')
  await phone.typePassword()
  await phone.sees('提货到线下成功')

  const after = { above: await home(upper), below: await home(lower) }
  expect(after.above.units).toBe(above.units - 2 - 3 - 4)
  expect(after.below.units).toBe(below.units + 2 + 3)
  expect(after.above.money).toBeCloseTo(above.money + 94.8 * 1.02, 2)
  expect(after.below.money).toBeCloseTo(below.money, 2)
  for (const [as, { units: held, money: earned }] of [
    [upper, after.above],
    [lower, after.below],
  ] as const) {
    expect(await units(as)).toBe(held)
    expect(await money(as)).toBeCloseTo(earned, 2)
  }
})

it('hands stock over to the member whose name is shown, when answers come out of order', async () => {
  const phone = await open(`${ci}/distribution/distribution?goods_id=1`, { as: upper })
  await phone.type('请填写配货数量', '1')
  await phone.type('请输入用户ID', '2')
  await phone.type('请输入用户ID', '')
  await phone.sees('没有该用户~')
  await phone.type('请输入用户ID', '2')
  await phone.sees('周一航')
  phone.hold = true
  await phone.type('请输入用户ID', '3')
  await phone.misses('周一航')
  await phone.tap('确定')
  expect(phone.asked(cloudInventoryApi.handOver)).toEqual([])
  await phone.type('请输入用户ID', '5')
  phone.hold = false
  phone.release(1)
  await phone.sees('苏木')
  // The older answer comes last.
  phone.release(0)
  await phone.type('请填写配货数量', '1{Enter}')
  await phone.rests()
  expect(phone.asked(cloudInventoryApi.handOver)).toEqual([])
  await phone.tap('确定')
  await phone.sees('配货成功')
  expect(phone.asked(cloudInventoryApi.handOver)).toMatchObject([{ target_user_id: '5' }])
  expect(phone.asked(cloudInventoryApi.findMember).at(-1)).toEqual({ id: '5' })
})

it('refuses too large a quantity, then pays a restock by card', async () => {
  const phone = await open(`${ci}/replenish/replenish?goodsId=5`, { as: lower })
  await phone.tap('银行卡支付')
  await phone.tap('确定')
  await phone.sees('请输入正确的补货数量')
  await phone.type('请填写补货数量', '51')
  await phone.sees('该商品的补货数量最多为50件')
  await phone.tap('确定')
  await phone.type('请填写补货数量', '2')
  expect(phone.asked(cloudInventoryApi.restock)).toEqual([])
  const before = allUnitsHeld(findMember(lower)!)
  await phone.tap('添加银行卡')
  await phone.tap(/招商银行/)
  await phone.tap('确定')
  await phone.sees('秒后重发')
  await phone.type('请输入短信验证码', readSms(lower)!)
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  expect(allUnitsHeld(findMember(lower)!)).toBe(before + 2)
})

it('moves settled income to the balance; without an answer it leads to the log', async () => {
  const phone = await open(`${ci}/balance/balance`, { as: upper })
  await phone.tap('转到余额')
  await phone.type(/最高可转金额/, '9999999')
  await phone.tap('确认')
  await phone.sees('输入的金额大于已结算收益')
  const before = holding(findMember(upper)!, 'balance')
  await phone.type(/最高可转金额/, '100{Enter}')
  await phone.rests()
  expect(phone.asked(cloudInventoryApi.moveToBalance)).toEqual([])
  phone.deaf = true
  await phone.tap('确认')
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees(/提现.*-100\.00/)
  expect(phone.asked(cloudInventoryApi.moveToBalance)).toHaveLength(1)
  expect(holding(findMember(upper)!, 'balance')).toBeCloseTo(before + 100, 2)
})

it.each(['index', 'balance/balance'])('tells who is no agent so, then closes: %s', async page => {
  const phone = await open(`${ci}/${page}`, { as: '13800000008' })
  await phone.sees(/提示 +您还不是云仓代理/)
  await phone.tap('确定')
  await until(() => expect(phone.address()).toBe('/pages/index/index'))
})

it('filters the funds by month', async () => {
  let phone = await open(`${ci}/capitalDetails/capitalDetails?changes_dir=2&month=2020-01`, { as: upper })
  await phone.sees('暂无数据')
  // A link with a month that doesn't exist.
  phone = await open(`${ci}/capitalDetails/capitalDetails?changes_dir=2&month=2020-13`, { as: upper })
  await phone.sees(/点击筛选日期.*提现.*-500\.00/)
})

it("appoints an agent, who then appears among the wholesalers and has an agent's home", async () => {
  let phone = await open(`${ci}/setIdentity/setIdentity`, { as: upper })
  await phone.type('请输入用户ID', '4')
  await phone.sees('陈默')
  await phone.tap('设定代理等级')
  await phone.tap('县级代理')
  await phone.tap('确定')
  await phone.sees('设定代理身份成功')
  phone = await open(`${ci}/wholesalerManage/wholesalerManage`, { as: upper })
  await phone.sees('陈默')
  phone = await open(`${ci}/index`, { as: '13800000004' })
  await phone.sees('推荐人：林小满')
})

it('restocks several products on the older pages, then sends some home after a refusal', async () => {
  let phone = await open('plugins/repertory-cloud/cargo/add', { as: upper })
  await phone.sees('轻薄羽绒服')
  await phone.tap('确定补货')
  await phone.sees('请选择商品')
  for (const num of ['1', '2']) {
    await phone.tap('修改数量0')
    await phone.type('请输入数量', num)
    await phone.tap('确定')
  }
  await phone.tap('确定补货')
  await phone.sees('支付金额')
  await phone.tap('确认支付')
  await phone.sees('支付成功')
  expect(phone.asked(stockAgentApi.restock)).toMatchObject([{ order_detail: [{ num: 1 }, { num: 2 }] }])
  // The quantities are cleared.
  await phone.sees(/合计:¥ ?0/)

  phone = await open('plugins/repertory-cloud/index', { as: upper })
  await phone.tap('立即发货')
  await phone.type('请输入发货数量！', '9999')
  // An address is added on another phone, and edited there later.
  const address = { ...addresses(findMember(upper)!)[0]!, id: 77, detail: '文三路 77 号' }
  addresses(findMember(upper)!).push(address)
  await phone.tap('请选择地址')
  await phone.tap(/文三路 77 号/)
  await phone.tap('确认发货')
  await phone.sees('云库存不足')
  await phone.tap('确定')
  await phone.tap('立即发货')
  address.detail = '文三路 200 号'
  await phone.type('请输入发货数量！', '1')
  await phone.tap('确认发货')
  await phone.sees('待发货')
  await phone.sees(/数量:1 件 .*文三路/)
  expect(phone.asked(stockAgentApi.ship)[1]!.address).toContain('西湖区文三路 200 号')
})

it.each([
  [`${ci}/replenish/replenish?goodsId=5`, cloudInventoryApi.passwordStatus, '支付宝支付'],
  [`${ci}/wholesalerManage/wholesalerManage`, cloudInventoryApi.levels, '周一航'],
  ['plugins/repertory-cloud/agency', stockAgentApi.info, '周一航'],
])('%s opens when the mall refuses a part of it', async (address, side, words) => {
  answer<never, unknown>(side, () => refuse('暂无权限'))
  const phone = await open(address, { as: upper })
  await phone.sees(words)
})

it('orders a restock only at the prices that are shown, and says why the payment was refused', async () => {
  const goods = { goods_id: 1, goods_name: '羽绒服', cover_pic: '', stock_num: 0, origin_price: '459.00', buy_num: 0 }
  const sell = (price: string) => answer(stockAgentApi.restockGoods, () => ({ list: [{ ...goods, price }] }))
  sell('10.00')
  const phone = await open('plugins/repertory-cloud/cargo/add', { as: upper })
  await phone.tap('减少')
  await phone.sees('数量已经为0')
  await phone.tap('增加')
  sell('229.50')
  await phone.tap('确定补货')
  await phone.sees('补货价已变动，请核对后再支付')
  expect(phone.asked(stockAgentApi.restock)).toEqual([])
  await phone.tap('确定补货')
  await phone.sees(/支付金额 ?¥ ?229/)
  answer<never, unknown>(stockAgentApi.payData, () => refuse('账户余额不足'))
  await phone.tap('确认支付')
  await phone.sees(/提示 +账户余额不足/)
})

it('restocks a product whose price is written as 1,300.00', async () => {
  const goods = { goods_id: 5, goods_name: '羊绒大衣', cover_pic: '', profit: '700.00', goods_price: '2,000.00' }
  const stocked = { ...goods, agent_goods_num: 3, level_agent_price: '1,300.00' }
  answer(cloudInventoryApi.stock, () => ({ list: [stocked], page_count: 1 }))
  answer(cloudInventoryApi.restockGoods, () => ({
    ...goods,
    agent_price: '1,300.00',
    is_allow_fill: 1,
    order_num_limit: 0,
  }))
  const phone = await open(`${ci}/myInventory/myInventory`, { as: upper })
  await phone.tap('补货')
  await phone.type('请填写补货数量', '2')
  await phone.sees(/合计： ¥ ?2600/)
})
