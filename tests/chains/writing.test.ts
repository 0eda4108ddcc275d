import { expect, it } from 'vitest'
import { chains } from '../../mall/chains/chains'
import { relayGoods } from '../../src/server/relay-goods'
import { open, type Phone } from '../phone'

async function takeMoment(phone: Phone, label: string) {
  await phone.user.click(await phone.find(label))
  await phone.tap('下一步')
  await phone.tap('确定')
  await phone.misses('下一步')
}

it('makes a new chain of one that stands, and publishes it once even when the answer is lost', async () => {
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
  await takeMoment(phone, '开始时间')
  await takeMoment(phone, '结束时间')

  phone.deaf = true
  await phone.tap('发布接龙')
  await phone.sees('没有收到结果')
  phone.deaf = false
  await phone.tap('去查看')
  await phone.sees('再来一次')
  expect(phone.asked(relayGoods.publish)).toHaveLength(1)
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
