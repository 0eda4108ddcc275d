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
  transactionPwd: endpoint<{ mobile: string; captcha: string; password: string; confirm_password: string }, null>(
    'api/user/set-transaction-password',
  ),
}
