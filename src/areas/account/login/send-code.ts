import { identityApi } from '@/server/identity'
import { post } from '@/session/request'

/** For members and those who may become one; the mall judges the number. */
export const sendCode = (mobile: string) => post(identityApi.sendCode, { mobile, is_register: 0 })
