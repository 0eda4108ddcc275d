// 理疗设备: treatments by a device in a store.
import { type Amount, change, endpoint, type PageOf, posted } from './endpoint'

export interface DeviceMember {
  avatar?: string
  nickname?: string
  user_id?: number
  mobile?: string
  identity?: { member_level?: number }
  balance?: Amount
  score?: Amount
  coupon?: Amount
}

export interface Device {
  name: string
  device_sn: string
}

/** Sent in place of a password: no treatments are left, or the mall has run out of passwords. */
export const NoPassword = { noTreatments: 'NO_MONEY', soldOut: 'OUT' } as const

export interface DeviceCode {
  store_info: { id: number; name: string }
  /** `detail` is HTML. */
  device_info: { device_sn: string; detail?: string }
  basic_info?: DeviceMember
  /** The member's treatments. */
  stat: { total_num: number; used_num: number }
  /** 1: the member has registered for the device. */
  is_vip?: number
  /** Digits to type into the device, or one of `NoPassword`. */
  password: string
}

export const deviceApi = {
  /** `password` is the last one that the member got here, or empty: a new one may cost a treatment. */
  code: change<{ device_sn: string; password: string }, DeviceCode>('plugin/vorq/api/device/get-code'),
  list: posted<object, { list: Device[] }>('plugin/vorq/api/user/get-device-log'),
  register: change<{ name: string; mobile: string; store_id: string; device_sn: string }>('plugin/vorq/api/user/reg'),
  uses: endpoint<{ store_id: string; page: number }, PageOf<{ password: string; created_at: string }>>(
    'plugin/vorq/api/user/get-uselog',
  ),
  member: posted<void, { basic_info?: DeviceMember; vip_info?: Partial<Device> | [] }>('plugin/vorq/api/user/info'),
}
