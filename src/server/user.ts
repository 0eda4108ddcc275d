import type { Address } from './address'
import { endpoint } from './endpoint'

export interface UserInfo {
  user_id: number
  nickname: string
  avatar: string
  mobile: string
  birthday?: string
  id_card?: string
  balance: string
  score: number | string
  coupon: number
  balance_name?: string
  balance_names?: string
  source_name?: string
  source_names?: string
  source_namess?: string
  identity?: { level_name: string; member_level: number; member_pic_url: string }
  business_card?: { is_business_card: boolean }
  enable_broadcast?: number | string
}

export const user = {
  userInfo: endpoint<void, UserInfo>('api/user/user-info'),
  address: endpoint<void, { list: Address[] }>('api/user/user-address'),
  /** Empty when the address is gone. */
  addressDetail: endpoint<{ id: number }, Address | [] | null>('api/user/user-address-detail'),
  /** The id 0 stands for a new address. */
  addressSave: endpoint<Address, { id: number }>('api/user/user-address-save'),
  addressDelete: endpoint<{ id: number }, null>('api/user/user-address-delete'),
  transactionPwd: endpoint<{ mobile: string; captcha: string; password: string; confirm_password: string }, null>(
    'api/user/set-transaction-password',
  ),
}
