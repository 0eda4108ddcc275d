import { change, endpoint } from './endpoint'

/** The member's settings, by `setting_key`. */
export interface UserSettings {
  /** Reminders of what happens to orders. */
  wechat_notice: { is_open: number }
}

type Key = keyof UserSettings

/** Refused with 98 while the member has not chosen. */
export const readSetting = endpoint<{ setting_key: Key }, { data: UserSettings[Key] }>('api/user-setting/get-one')
export const saveSetting = change<{ setting_key: Key; data: UserSettings[Key] }>('api/user-setting/update')
