import { expect, it } from 'vitest'
import { holding } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { cloudInventory } from '../../src/server/cloud-inventory'
import { open, type Phone } from '../phone'

const upper = '13800000001'
const lower = '13800000002'
const ci = 'plugins/extensions/cloudInventory'

async function typePassword(phone: Phone) {
  await phone.sees('请输入支付密码')
  for (const digit of '123456') await phone.tap(digit)
}

/** What an agent's home says: units, money on its way, money that is free. */
async function home(as: string) {
  const phone = await open(`${ci}/index`, { as })
  await phone.sees('已结算收益')
  const [, units, frozen, settled] = /(-?[\d.]+) ?云库存 .*?([\d.]+) ?待结算货款 .*?([\d.]+) ?已结算收益/.exec(
    phone.text(),
  )!
  return { units: Number(units), money: Number(frozen) + Number(settled) }
}

/** The sum of all lines of a log, with their signs. */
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

it('keeps stock and money of two agents in balance, in their homes and in their logs', async () => {
  findMember(lower)!.paymentPassword = '123456'
  const [above, below] = [await home(upper), await home(lower)]
  const purse = holding(findMember(lower)!, 'balance')

  // The lower one buys from the upper one, who gets the money and the mall's two per cent.
  let phone = await open(`${ci}/replenish/replenish?goodsId=5`, { as: lower })
  await phone.type('请填写补货数量', '2')
  await phone.sees(/¥ ?94 ?\.80/)
  await phone.tap('确定')
  await typePassword(phone)
  await phone.sees('补货成功')
  expect(holding(findMember(lower)!, 'balance')).toBeCloseTo(purse - 94.8, 2)

  phone = await open(`${ci}/distribution/distribution?goods_id=1`, { as: upper })
  await phone.type('请输入用户ID', '2')
  await phone.sees('周一航')
  await phone.type('请填写配货数量', '3')
  await phone.tap('确定')
  await phone.sees('配货成功')

  phone = await open(`${ci}/pickUpGoods/pickUpGoods?goods_id=1`, { as: upper })
  await phone.sees('文三路')
  await phone.type('请填写提货数量', '4')
  await phone.tap('确定')
  await typePassword(phone)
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

it('hands stock to the member whose name is shown, whatever was typed since', async () => {
  const phone = await open(`${ci}/distribution/distribution?goods_id=1`, { as: upper })
  await phone.type('请填写配货数量', '1')
  await phone.type('请输入用户ID', '2')
  await phone.sees('周一航')
  phone.hold = true
  await phone.type('请输入用户ID', '3')
  await phone.misses('周一航')
  await phone.tap('确定')
  expect(phone.asked(cloudInventory.distribution.confirmDistribution)).toEqual([])
  await phone.type('请输入用户ID', '5')
  phone.hold = false
  phone.release(1)
  await phone.sees('苏木')
  // The answer for the older text comes last.
  phone.release(0)
  await phone.tap('确定')
  await phone.sees('配货成功')
  expect(phone.asked(cloudInventory.distribution.confirmDistribution)).toMatchObject([{ target_user_id: '5' }])
})
