import type { NearbyStore, StoreGoods, Whereabouts } from '../../src/server/store.ts'
import { refuse } from '../answer.ts'
import { catalogue } from '../data/catalogue.ts'
import { stores } from '../data/stores.ts'
import { findGoods, goodsOnSale, recordOf, type StockedGoods, addUnlistedGoods } from '../goods.ts'
import type { Seller } from '../merchants.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import './store-goods.ts'

export interface Store extends Seller {
  /** File name of the store's picture. */
  sign: string
  /** The id of the store's lowest category in `storeCategories`. */
  category: number
  latitude: number
  longitude: number
  /** Without province, city and district: all stores have the same. */
  address: string
  mobile: string
  open_time: string
  close_time: string
  isOpen: boolean
  sales: number
  announcement: string
  content: string
  services: string[]
  /** The store's own product categories. `goods` are ids, and include those of its parts. */
  shelves: { id: number; name: string; goods: number[]; parts?: { id: number; name: string; goods: number[] }[] }[]
}

/** Whether a store belongs to a category or to one below it. */
export const isInCategory = ({ category }: Store, id: number | string) => String(category).startsWith(String(id))

/** A product's id is the store's id, followed by two digits. */
const GOODS_PER_STORE = 100

// Products that also the mall sells are copied, so that each store has its own stock of them. Without the brand, no
// merchant sells the copies.
for (const id of stores.flatMap(({ shelves }) => shelves.flatMap(({ goods }) => goods)))
  if (!goodsOnSale(id))
    addUnlistedGoods([{ ...catalogue.find(goods => goods.id === id % GOODS_PER_STORE)!, id, brand: '' }])

export const findStore = (id: number | string): Store =>
  stores.find(store => store.id === Number(id)) ?? refuse('门店不存在')

export const goodsOf = ({ shelves }: Store): StockedGoods[] => shelves.flatMap(({ goods }) => goods).map(findGoods)

/** The local store whose own product this is, if it isn't the mall's or a merchant's. */
export const ownStoreOf = (goodsId: number | string) =>
  stores.find(({ shelves }) => shelves.some(({ goods }) => goods.includes(Number(goodsId))))

/** The store that stands in for products of the mall itself. */
export const MALL_STORE = 1

/** The store that sells a product. */
export const storeOf = (goodsId: number | string): Store =>
  findStore(Math.floor(findGoods(goodsId).id / GOODS_PER_STORE) || MALL_STORE)

/** The centre of the town. */
const CENTRE = { lat: 30.2755, lng: 120.1262 }
const EARTH_RADIUS_KM = 6371

/** A new store has the centre of the town as its position, and no products. */
export function openStore(facts: Pick<Store, 'name' | 'clerks' | 'category' | 'address' | 'mobile'>): Store {
  const store = {
    ...facts,
    id: stores.length + 1,
    sign: 'menu-store.webp',
    latitude: CENTRE.lat,
    longitude: CENTRE.lng,
    open_time: '09:00',
    close_time: '21:00',
    isOpen: true,
    sales: 0,
    announcement: '新店开张，欢迎光临',
    content: '',
    services: ['新店'],
    shelves: [],
  }
  stores.push(store)
  return store
}

/** Kilometres from a place. Whole degrees mean that the client doesn't know its position: the town's centre is used. */
export function distanceTo({ latitude, longitude }: Store, { lat, lng }: Whereabouts): string {
  const isKnown = Number(lat) % 1 && Number(lng) % 1
  const from = isKnown ? { lat: Number(lat), lng: Number(lng) } : CENTRE
  const radians = Math.PI / 180
  const [north, east] = [latitude - from.lat, (longitude - from.lng) * Math.cos(((latitude + from.lat) / 2) * radians)]
  return (Math.hypot(north, east) * radians * EARTH_RADIUS_KM).toFixed(2)
}

export function storeGoods(goods: StockedGoods): StoreGoods {
  const { use_attr, attr_groups = [], attr_list } = recordOf(goods)
  /** The group of products without attributes. */
  const defaultGroup = { attr_group_id: 0, attr_group_name: '规格', attr_list: [{ attr_id: 0, attr_name: '默认' }] }
  return {
    id: goods.id,
    price: yuan(goods.price),
    virtual_sales: goods.sales,
    goodsWarehouse: {
      name: goods.name,
      cover_pic: picture(goods.pictures[0]!),
      original_price: yuan(goods.marketPrice),
    },
    use_attr,
    attr_groups: attr_groups.length ? attr_groups : [defaultGroup],
    attr: attr_list,
  }
}

const GOODS_IN_LISTS = 6

export const nearbyStore = (store: Store, place: Whereabouts): NearbyStore => ({
  id: store.id,
  name: store.name,
  logo_img: picture(store.sign),
  distance: distanceTo(store, place),
  virtual_sales: store.sales,
  open_status: store.isOpen ? 1 : 0,
  service_list: store.services,
  goods_list: goodsOf(store).slice(0, GOODS_IN_LISTS).map(storeGoods),
})

/** The nearest store first. */
export const storesNear = (place: Whereabouts, among = stores): NearbyStore[] =>
  among.map(store => nearbyStore(store, place)).sort((one, other) => Number(one.distance) - Number(other.distance))
