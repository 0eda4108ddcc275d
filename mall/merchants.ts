import { randomUUID } from 'node:crypto'
import type { StockedGoods } from './goods.ts'
import { isLoggedIn, members } from './members.ts'
import { picture } from './pictures.ts'

/** Whoever sells something: a merchant, a local store, the mall's own shop. */
export interface Seller {
  id: number
  name: string
  /** Numbers of the members who work there, the owner first. */
  clerks: number[]
}

export interface Merchant extends Seller {
  /** What it sells; the mall's own shop has all the others. */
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

/** Who has a desk in the mall; one of them is on holiday. */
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

/** Who has logged in at which desk. */
const desks = new Map<string, Merchant>()

/** Gives the token that the desk's pages send as `mch-access-token`. */
export function openDesk(merchant: Merchant): string {
  const token = randomUUID()
  desks.set(token, merchant)
  return token
}

/** Logs everybody else out there. */
export function closeOtherDesks(merchant: Merchant, own: string | undefined) {
  for (const [token, at] of desks) if (at === merchant && token !== own) desks.delete(token)
}

/** The merchant whose desk it is, if the token and the number belong together. */
export const merchantAt = (token: string | undefined, mch_id: unknown) => {
  const merchant = desks.get(token ?? '')
  return merchant?.id === Number(mch_id) ? merchant : undefined
}

/** Where somebody has logged in they decide; other desks answer by themselves. */
export const isStaffed = (seller: object) =>
  [...desks.values()].some(one => one === seller) || members.some(one => one === seller && isLoggedIn(one))
