import { type ChainGoodsFields, SalesUnit } from '../../src/server/chain-goods.ts'
import { ChainGoodsType } from '../../src/server/chain.ts'
import type { Sku } from '../../src/server/goods.ts'
import {
  type SupplierOffer,
  supplierOfferApi,
  type SupplierSku,
  SupplyDelivery,
} from '../../src/server/supplier-offer.ts'
import { answer, refuse } from '../answer.ts'
import { DAY, HOUR, now } from '../clock.ts'
import { merchants } from '../merchants.ts'
import { cents, yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { type ChainGoods, sellOwn } from './chain-goods.ts'

const supplier = merchants[2]!

const startedAt = now()

/** Codes of packages. */
const BAG = 3
const BOX = 4

/** An attribute group. */
const group = (id: number, title: string, sku: Omit<SupplierSku, 'attr_type_id' | 'attr_type_title'>) => ({
  id,
  title,
  attrs: [{ ...sku, attr_type_id: id, attr_type_title: title }],
})

const user = { id: supplier.id, nickname: supplier.name, avatar_url: supplier.logo }

const offers: SupplierOffer[] = [
  {
    id: 1,
    name: '早餐不用愁，整箱送到小区',
    introduce: JSON.stringify({
      text: '面包当天出炉，水饺现包速冻，整箱拿更划算。到货后在自提点通知大家来取。',
      smallPicture: ['fresh-toast', 'fresh-dumplings'].map(name => picture(`${name}.webp`)),
    }),
    start_time: startedAt - DAY,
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
      supply_start_time: startedAt - DAY,
      supply_end_time: startedAt + 14 * DAY,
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
          group(1, '切片', { id: 1, title: '原味', unit_number: 6, unit: BAG, stock: 20, price: 12, cost_price: 54 }),
          group(4, '整条', { id: 2, title: '全麦', unit_number: 6, unit: BAG, stock: 12, price: 14, cost_price: 63 }),
        ],
      },
      {
        id: 2,
        good_name: '手工水饺',
        describe: '每盒 50 只，冷冻保存。',
        imgs: picture('fresh-dumplings.webp'),
        video: '',
        sort: 2,
        attr_types: [
          group(2, '规格', {
            id: 3,
            title: '白菜猪肉',
            unit_number: 4,
            unit: BOX,
            stock: 15,
            price: 39,
            cost_price: 120,
          }),
        ],
      },
    ],
  },
  {
    id: 2,
    name: '新米上市，产地直接发货',
    introduce: JSON.stringify({ text: '下单后从产地发出，两三天到家。', bigImg: [picture('fresh-rice.webp')] }),
    start_time: startedAt - 2 * HOUR,
    user,
    distribution: {
      type: SupplyDelivery.supplier,
      freight: 6,
      package_mail: 99,
      supply_start_time: startedAt - 2 * HOUR,
      supply_end_time: startedAt + 10 * DAY,
    },
    goods: [
      {
        id: 3,
        good_name: '五常大米',
        describe: '当季新米，每袋 2.5 公斤，真空包装。',
        imgs: picture('fresh-rice.webp'),
        video: '',
        sort: 1,
        attr_types: [
          group(3, '规格', { id: 4, title: '真空装', unit_number: 4, unit: BAG, stock: 50, price: 29, cost_price: 92 }),
        ],
      },
    ],
  },
]

const findOffer = (id: number) => offers.find(offer => offer.id === Number(id)) ?? refuse('供货活动不存在')

answer(supplierOfferApi.detail, ({ activity_id }) => findOffer(activity_id))

/** Pieces left at the supplier, by SKU. */
const piecesLeft = new Map<SupplierSku, number>()

/**
 * Limits the stock of a chain's SKU to what the supplier has left, since all chains share the supplier's stock. `pieces` is
 * the number of pieces in a sales unit.
 */
function shareStock(supplied: SupplierSku, sku: Sku, stock: number, pieces: number) {
  const suppliersPieces = () => piecesLeft.get(supplied) ?? supplied.stock * supplied.unit_number
  let ownStock = stock
  Object.defineProperty(sku, 'stock', {
    enumerable: true,
    get: () => Math.min(ownStock, Math.floor(suppliersPieces() / pieces)),
    set(newStock: number) {
      const taken = sku.stock - newStock
      ownStock -= taken
      piecesLeft.set(supplied, suppliersPieces() - taken * pieces)
      supplied.stock = Math.floor(suppliersPieces() / supplied.unit_number)
    },
  })
}

/**
 * Puts a supplier's product into a chain. The price must cover the supplier's share, and the stock can't exceed the
 * supplier's.
 */
export function suppliedGoods(offerId: number, fields: ChainGoodsFields): ChainGoods {
  const offered =
    findOffer(offerId).goods?.find(({ id }) => id === Number(fields.group_call_goods_id)) ?? refuse('供货商品不存在')
  const soldSkus = (fields.attr ?? []).map(
    ({ attr_data: { attr_group_name, attr_id, attr_name, unit_code }, price, stock }) => {
      const supplied =
        offered.attr_types.flatMap(({ attrs = [] }) => attrs).find(({ id }) => id === Number(attr_id)) ??
        refuse('供货规格不存在')
      const isBox = Number(unit_code) === SalesUnit.box
      const cost = cents(Number(supplied.cost_price) / (isBox ? 1 : supplied.unit_number)) / 100
      if (Number(price) < cost) refuse(`${attr_name}的价格不能低于${yuan(cost)}`)
      if (Number(stock) > supplied.stock * (isBox ? 1 : supplied.unit_number))
        refuse(`${attr_name}的库存不能超过供货数量`)
      const pieces = isBox ? supplied.unit_number : 1
      return {
        group: attr_group_name,
        name: attr_name,
        price: Number(price),
        stock: Number(stock),
        cost,
        supplied,
        pieces,
      }
    },
  )
  if (!soldSkus.length) refuse('请设置销售规格')
  const goods = sellOwn({
    name: fields.name.trim() || refuse('商品名称不能为空'),
    price: Math.min(...soldSkus.map(({ price }) => price)),
    original_price: Number(fields.original_price) || 0,
    stock: soldSkus.reduce((sum, { stock }) => sum + stock, 0),
    unit: fields.unit,
    attributes: [{ name: '规格', values: soldSkus.map(({ name }) => ({ name })) }],
    pictures: fields.pic_url.map(({ pic_url }) => pic_url),
    video_url: fields.video_url,
    detail: fields.detail,
    minimum_num: Number(fields.minimum_num),
    restriction_num: Number(fields.restriction_num),
  })
  goods.goods.skus.forEach((sku, index) => {
    const { price, stock, supplied, pieces } = soldSkus[index]!
    sku.price = yuan(price)
    shareStock(supplied, sku, stock, pieces)
  })
  const groups = [...new Set(soldSkus.map(({ group }) => group))].map(attr_group_name => ({
    attr_group_name,
    attr_list: soldSkus.flatMap(({ group, name }) => (group === attr_group_name ? { attr_name: name } : [])),
  }))
  const costs = new Map(soldSkus.map(({ name, cost }) => [name, cost]))
  return { ...goods, type: ChainGoodsType.supplier, supplied: { supplier, costs, groups } }
}
