import { type ChainGoodsRecord, ChainGoodsType } from '../../src/server/chain.ts'
import type { CatalogueGoods } from '../data/catalogue.ts'
import { findGoods, recordOf, type StockedGoods, addUnlistedGoods } from '../goods.ts'
import type { Merchant } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'

/** The attribute name of a product with a single SKU. */
export const SINGLE_SKU = '默认'
/** Leaves out the attribute that only says that there is a single SKU. */
export const realAttributes = <Attribute extends { attr_name: string }>(attributes: Attribute[] = []) =>
  attributes.filter(({ attr_name }) => attr_name !== SINGLE_SKU)

/** A product in a chain, with the organiser's terms and texts. */
export interface ChainGoods {
  goods: StockedGoods
  type: ChainGoodsType
  /** 0: no minimum. */
  minimum_num: number
  restriction_num: number
  /** Addresses. */
  pictures: string[]
  video_url: string
  detail: string
  /** Only of a supplier's product: the supplier's share by SKU name, and the attribute groups. */
  supplied?: { supplier: Merchant; costs: Map<string, number>; groups: object[] }
}

/** Ids of self-sold products are higher. */
const OWN_IDS_FROM = 20_000
let ownCount = 0

export interface OwnGoods {
  name: string
  price: number
  /** 0: none. */
  original_price?: number
  stock: number
  unit?: string
  attributes?: CatalogueGoods['attributes']
  /** Addresses. */
  pictures: string[]
  detail?: string
  video_url?: string
  minimum_num?: number
  restriction_num?: number
}

/** Creates a self-sold product. */
export function sellOwn({
  name,
  price,
  original_price = 0,
  stock,
  unit = '份',
  pictures,
  ...options
}: OwnGoods): ChainGoods {
  const id = OWN_IDS_FROM + ++ownCount
  const attributes = options.attributes ?? []
  const record = { id, name, subtitle: '', category: 71, price, marketPrice: original_price || price, unit, attributes }
  const [goods] = addUnlistedGoods([{ ...record, sales: 0, stock, brand: '', pictures: [''], detail: [], tags: [] }])
  for (const sku of goods!.skus) {
    Object.assign(sku, { price: yuan(price), pic_url: pictures[0] ?? '' })
    sku.stock = Math.floor(stock / goods!.skus.length)
  }
  Object.assign(goods!, { soldOnly: '该商品只能在接龙中购买', isPrivate: true })
  const { minimum_num = 0, restriction_num = 0, video_url = '', detail = '' } = options
  return { goods: goods!, type: ChainGoodsType.organiser, minimum_num, restriction_num, pictures, video_url, detail }
}

/** Adds a product of the mall, which the organiser sells for a commission. */
export function recommend(id: number, { minimum_num = 0, restriction_num = 0 } = {}): ChainGoods {
  const goods = findGoods(id)
  const pictures = goods.pictures.map(picture)
  return {
    goods,
    type: ChainGoodsType.mall,
    minimum_num,
    restriction_num,
    pictures,
    video_url: '',
    detail: recordOf(goods).detail,
  }
}

const stockOf = ({ skus }: StockedGoods) => skus.reduce((sum, { stock }) => sum + stock, 0)

export const goodsRecordOf = (chainGoods: ChainGoods, index: number): ChainGoodsRecord => {
  const { goods, type, minimum_num, restriction_num, pictures, video_url, detail, supplied } = chainGoods
  const record = recordOf(goods)
  return {
    goods_id: goods.id,
    type,
    minimum_num,
    restriction_status: restriction_num ? 1 : 0,
    restriction_num,
    attr: goods.skus.map(({ id, price, stock, pic_url }) => ({ id, price, stock, pic_url })),
    goods: {
      id: goods.id,
      goods_warehouse_id: goods.id,
      price: goods.skus[0]!.price,
      goods_stock: goods.isOffShelf ? 0 : stockOf(goods),
      attr_groups: JSON.stringify(supplied?.groups ?? record.attr_groups),
      use_attr: record.use_attr,
      status: goods.isOffShelf ? 0 : 1,
      sort: index + 1,
      goodsWarehouse: {
        name: goods.name,
        cover_pic: pictures[0] ?? '',
        original_price: goods.marketPrice > goods.price ? yuan(goods.marketPrice) : '0',
        cost_price: '0',
        pic_url: JSON.stringify(pictures.map((pic_url, pictureIndex) => ({ id: pictureIndex + 1, pic_url }))),
        video_url,
        detail,
        unit: goods.unit,
      },
    },
  }
}
