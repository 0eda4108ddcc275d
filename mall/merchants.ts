import { randomUUID } from 'node:crypto'
import type { StockedGoods } from './goods.ts'
import { isLoggedIn, members } from './members.ts'
import { picture } from './pictures.ts'

/** A merchant, a local store or the mall's own shop. */
export interface Seller {
  id: number
  name: string
  /** Ids of the members who work there, the owner first. */
  clerks: number[]
}

export interface Merchant extends Seller {
  /** The brands it sells. The mall's own shop sells all others. */
  brands: string[]
  isOpen: boolean
  logo: string
}

const ownShop: Merchant = {
  id: 0,
  name: 'Orvane 自营',
  clerks: [1],
  brands: [],
  isOpen: true,
  logo: picture('store-12.webp'),
}

/** The merchants. The second one is closed. */
export const merchants: Merchant[] = [
  {
    id: 1,
    name: '朵拉米生活馆',
    clerks: [1],
    brands: ['朵拉米', '圆舞', '一口窑'],
    isOpen: true,
    logo: picture('goods-17.webp'),
  },
  { id: 2, name: '玛瑞旗舰店', clerks: [2], brands: ['玛瑞'], isOpen: false, logo: picture('goods-69.webp') },
  { id: 3, name: '澳粒旗舰店', clerks: [3], brands: ['澳粒'], isOpen: true, logo: picture('store-7.webp') },
]

export const merchantOf = ({ brand }: StockedGoods): Merchant =>
  merchants.find(({ brands }) => brands.includes(brand)) ?? ownShop

/** Merchants by the token of a login. */
const desks = new Map<string, Merchant>()

/** Logs in a merchant and returns the token, which the client sends as `mch-access-token`. */
export function openDesk(merchant: Merchant): string {
  const token = randomUUID()
  desks.set(token, merchant)
  return token
}

/** Logs out all other sessions of a merchant. */
export function closeOtherDesks(merchant: Merchant, own: string | undefined) {
  for (const [token, loggedIn] of desks) if (loggedIn === merchant && token !== own) desks.delete(token)
}

/** The merchant of a login, if it matches the `mch_id` of the request. */
export const merchantAt = (token: string | undefined, mch_id: unknown) => {
  const merchant = desks.get(token ?? '')
  return merchant?.id === Number(mch_id) ? merchant : undefined
}

/** Whether anybody is logged in for this seller. If not, the demo mall acts for it. */
export const isStaffed = (seller: object) =>
  [...desks.values()].some(merchant => merchant === seller) ||
  members.some(member => member === seller && isLoggedIn(member))
