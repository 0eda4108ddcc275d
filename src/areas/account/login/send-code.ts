import { defaults } from '@/server/defaults'
import { post } from '@/session/request'

/** For members and those who may become one; the mall judges the number. */
export const sendCode = (mobile: string) => post(defaults.phoneCode, { mobile, is_register: 0 })
