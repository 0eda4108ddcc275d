import { expect, it } from 'vitest'
import { pictureAt, textAt } from '@/areas/school/albums/poster'
import { albumApi } from '@/server/album'
import { orderApi } from '@/server/order'
import { open } from '../phone'

it('buys goods from a shared album page, which the order names', async () => {
  const phone = await open('plugins/smart_album/detail/detail?id=1&swiperIndex=2')
  await phone.sees('3/5')
  await phone.tap('1商品')
  await phone.tap('去购买')
  await phone.tap('增加')
  await phone.rests()
  await phone.tap('确认')
  await phone.sees('提交订单')
  await phone.rests()
  const [visit] = phone.asked(albumApi.reportVisit)
  const asked = JSON.stringify(phone.asked(orderApi.preview)[0]).replaceAll('\\', '')
  expect(asked).toContain(`"sign":"album","album_id":1,"album_page_id":${visit!.album_page_id}`)
  // The pages before it don't count as visited.
  expect(phone.asked(albumApi.reportVisit)).toHaveLength(1)

  await phone.back()
  await phone.rests()
  await phone.tap('确认')
  await phone.sees(/提交订单.* x2 /)

  await phone.rests()
  await phone.tap('去支付')
  await phone.sees('确认支付')
  await phone.back()
  await phone.rests()
  expect(phone.text()).not.toContain('确认')
})

it('opens the last page when the shared page no longer exists', async () => {
  const phone = await open('plugins/smart_album/detail/detail?id=2&swiperIndex=99')
  await phone.sees(/(\d+)\/\1 /)
})

it('scales the free space around each part of a poster', () => {
  expect(textAt({ is_show: 1, left: 100, top: 200 })).toEqual({
    left: expect.closeTo(78.67, 2),
    top: expect.closeTo(120.24, 2),
  })
  expect(pictureAt({ is_show: 1, left: 0, top: 100, size: 50 })).toEqual({
    left: 0,
    top: expect.closeTo(58.62, 2),
    size: expect.closeTo(39.33, 2),
  })
})
