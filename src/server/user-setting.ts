import { change, endpoint } from './endpoint'

/** The member's settings, by `setting_key`. */
export interface UserSettings {
  /** Reminders about orders. */
  wechat_notice: { is_open: number }
}

type Key = keyof UserSettings

/** The refusal's code for a setting that was never saved. */
export const NEVER_SAVED = 98

export const readSetting = endpoint<{ setting_key: Key }, { data: UserSettings[Key] }>('api/user-setting/get-one')
export const saveSetting = change<{ setting_key: Key; data: UserSettings[Key] }>('api/user-setting/update')
