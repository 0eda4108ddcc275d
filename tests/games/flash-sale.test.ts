import { expect, it } from 'vitest'
import { orderData } from '../../src/shared/orders/order-data'
import { open } from '../phone'

it('opens the flash sale from the home page and orders goods', async () => {
  const phone = await open('pages/index/index')
  await phone.tap('限时秒杀')
  await phone.sees('限时特价')
  await phone.tap(/^复古圆框太阳镜/)
  await phone.sees('¥259.00')
  await phone.tap('立即购买')
  await phone.tap('确定')
  await phone.sees('合计')
})

it('opens the sample flash sale, where nothing can be ordered', async () => {
  const phone = await open('plugins/seckill/list')
  await phone.sees('16:00 抢购中 18:00 即将开始')
  await phone.tap('商品测试3')
  orderData.set([{ id: 1, goods_attr_id: 101, num: 1, cart_id: 0 }])
  await phone.tap('立即购买')
  await phone.tap('8cm')
  await phone.sees('已选:五角星钻耳线， 8cm')
  await phone.tap('立即购买')
  await phone.sees('请先选择要购买的商品')
  expect(orderData.get()).toBeUndefined()
})
