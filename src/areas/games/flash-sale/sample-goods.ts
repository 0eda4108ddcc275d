import { samplePicture } from './sample-picture'

export const pictures = Array.from({ length: 8 }, (_, index) => ({ pic_url: samplePicture(index + 1) }))

export const details = Array.from(
  { length: 20 },
  (_, index) => `<p><img src="${samplePicture(index + 1, `细节图 ${index + 1}`)}"></p>`,
).join('')

const choices: [string, string[]][] = [
  ['颜色', ['五角星钻耳线', '米子珍珠耳线', '花朵镶钻耳线', '扇子珍珠流苏耳线', '扇子珍珠流苏耳线耳线']],
  ['尺寸', ['5cm', '8cm', '12cm', '16cm', '18cm']],
  ['保障服务', ['半年掉钻保 ¥4.0']],
  ['只换不修', ['三月意外换¥2.0', '半年意外换¥2.0']],
]
export const groups = choices.map(([attr_group_name, values], group) => ({
  attr_group_id: group + 1,
  attr_group_name,
  attr_list: values.map((attr_name, index) => ({ attr_id: group * 10 + index + 1, attr_name })),
}))

export const offers = [
  ['多买优惠', '满1件，立减最低1件商品价格，包邮（限中国内地）'],
  ['满额返券', '满2件，立减最低2件商品价格，包邮（限中国内地）'],
  ['特别赠品', '满3件，立减最低3件商品价格，包邮（限中国内地）'],
] as const

export const marks = ['可配送海外', '店铺发货&售后', '7天无理由退货', '闪电退款', '极速审核']
