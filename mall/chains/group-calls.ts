import { ChainGoodsType } from '../../src/server/chain.ts'
import type { Sku } from '../../src/server/goods.ts'
import { type GroupCallActivity, groupCallApi, type SupplierSku, SupplyDelivery } from '../../src/server/group-call.ts'
import { type ChainGoodsFields, SalesUnit } from '../../src/server/chain-goods.ts'
import { answer, refuse } from '../answer.ts'
import { DAY, HOUR, now } from '../clock.ts'
import { merchants } from '../merchants.ts'
import { cents, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { type ChainGoods, sellOwn } from './chain-goods.ts'

const supplier = merchants[2]!

const began = now()

/** Codes of packaging units. */
const [BAG, BOX] = [3, 4]

const kind = (
  id: number,
  title: string,
  [unit_number, unit]: [number, number],
  stock: number,
  price: number,
  cost_price: number,
) => ({ id, title, unit_number, unit, stock, price, cost_price })

/** An attribute group. */
const group = (id: number, title: string, ...attrs: ReturnType<typeof kind>[]) => ({
  id,
  title,
  attrs: attrs.map(one => ({ ...one, attr_type_id: id, attr_type_title: title })),
})

const user = { id: supplier.id, nickname: supplier.name, avatar_url: supplier.logo }

const activities: GroupCallActivity[] = [
  {
    id: 1,
    name: '早餐不用愁，整箱送到小区',
    introduce: JSON.stringify({
      text: '面包当天出炉，水饺现包速冻，整箱拿更划算。到货后在自提点通知大家来取。',
      smallPicture: ['fresh-toast', 'fresh-dumplings'].map(name => picture(`${name}.webp`)),
    }),
    start_time: began - DAY,
    user,
    pickup_location: {
      pickup_location_name: '文三路社区服务站',
      province: '浙江省',
      city: '杭州市',
      district: '西湖区',
      detail: '文三路 120 号一楼',
    },
    distribution: {
      type: SupplyDelivery.organiser,
      freight: 0,
      package_mail: 0,
      supply_start_time: began - DAY,
      supply_end_time: began + 14 * DAY,
    },
    goods: [
      {
        id: 1,
        good_name: '鲜奶吐司',
        describe: '每袋 400 克，常温放三天。',
        imgs: picture('fresh-toast.webp'),
        video: '',
        sort: 1,
        attr_types: [
          group(1, '切片', kind(1, '原味', [6, BAG], 20, 12, 54)),
          group(4, '整条', kind(2, '全麦', [6, BAG], 12, 14, 63)),
        ],
      },
      {
        id: 2,
        good_name: '手工水饺',
        describe: '每盒 50 只，冷冻保存。',
        imgs: picture('fresh-dumplings.webp'),
        video: '',
        sort: 2,
        attr_types: [group(2, '规格', kind(3, '白菜猪肉', [4, BOX], 15, 39, 120))],
      },
    ],
  },
  {
    id: 2,
    name: '新米上市，产地直接发货',
    introduce: JSON.stringify({ text: '下单后从产地发出，两三天到家。', bigImg: [picture('fresh-rice.webp')] }),
    start_time: began - 2 * HOUR,
    user,
    distribution: {
      type: SupplyDelivery.supplier,
      freight: 6,
      package_mail: 99,
      supply_start_time: began - 2 * HOUR,
      supply_end_time: began + 10 * DAY,
    },
    goods: [
      {
        id: 3,
        good_name: '五常大米',
        describe: '当季新米，每袋 2.5 公斤，真空包装。',
        imgs: picture('fresh-rice.webp'),
        video: '',
        sort: 1,
        attr_types: [group(3, '规格', kind(4, '真空装', [4, BAG], 50, 29, 92))],
      },
    ],
  },
]

const find = (id: number) => activities.find(one => one.id === Number(id)) ?? refuse('供货活动不存在')

answer(groupCallApi.activity, ({ activity_id }) => find(activity_id))

/** Pieces left at the supplier, by SKU. */
const left = new Map<SupplierSku, number>()

/** All chains with this product share the supplier's stock. */
function sellFrom(of: SupplierSku, sku: Sku, stock: number, pieces: number) {
  const rest = () => left.get(of) ?? of.stock * of.unit_number
  let own = stock
  Object.defineProperty(sku, 'stock', {
    enumerable: true,
    get: () => Math.min(own, Math.floor(rest() / pieces)),
    set(to: number) {
      const taken = sku.stock - to
      own -= taken
      left.set(of, rest() - taken * pieces)
      of.stock = Math.floor(rest() / of.unit_number)
    },
  })
}

/**
 * Puts a supplier's product into a chain. The price must cover the supplier's share, and the stock can't exceed the
 * supplier's.
 */
export function calledFor(activity: number, written: ChainGoodsFields): ChainGoods {
  const offered =
    find(activity).goods?.find(({ id }) => id === Number(written.group_call_goods_id)) ?? refuse('供货商品不存在')
  const sold = (written.attr ?? []).map(
    ({ attr_data: { attr_group_name, attr_id, attr_name, unit_code }, price, stock }) => {
      const of =
        offered.attr_types.flatMap(({ attrs = [] }) => attrs).find(({ id }) => id === Number(attr_id)) ??
        refuse('供货规格不存在')
      const byBox = Number(unit_code) === SalesUnit.box
      const cost = cents(Number(of.cost_price) / (byBox ? 1 : of.unit_number)) / 100
      if (Number(price) < cost) refuse(`${attr_name}的价格不能低于${yuan(cost)}`)
      if (Number(stock) > of.stock * (byBox ? 1 : of.unit_number)) refuse(`${attr_name}的库存不能超过供货数量`)
      const pieces = byBox ? of.unit_number : 1
      return { group: attr_group_name, name: attr_name, price: Number(price), stock: Number(stock), cost, of, pieces }
    },
  )
  if (!sold.length) refuse('请设置销售规格')
  const goods = sellOwn({
    name: written.name.trim() || refuse('商品名称不能为空'),
    price: Math.min(...sold.map(({ price }) => price)),
    original_price: Number(written.original_price) || 0,
    stock: sold.reduce((sum, { stock }) => sum + stock, 0),
    unit: written.unit,
    attributes: [{ name: '规格', values: sold.map(({ name }) => ({ name })) }],
    pictures: written.pic_url.map(({ pic_url }) => pic_url),
    video_url: written.video_url,
    detail: written.detail,
    minimum_num: Number(written.minimum_num),
    restriction_num: Number(written.restriction_num),
  })
  goods.goods.skus.forEach((sku, at) => {
    const { price, stock, of, pieces } = sold[at]!
    sku.price = yuan(price)
    sellFrom(of, sku, stock, pieces)
  })
  const groups = [...new Set(sold.map(one => one.group))].map(attr_group_name => ({
    attr_group_name,
    attr_list: sold.flatMap(one => (one.group === attr_group_name ? { attr_name: one.name } : [])),
  }))
  const costs = new Map(sold.map(({ name, cost }) => [name, cost]))
  return { ...goods, type: ChainGoodsType.supplier, supplied: { by: supplier, costs, groups } }
}
