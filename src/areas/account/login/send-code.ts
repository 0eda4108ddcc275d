import { identityApi } from '@/server/identity'
import { post } from '@/session/request'

/** Sends a code to members and new numbers alike. */
export const sendCode = (mobile: string) => post(identityApi.sendCode, { mobile, is_register: 0 })
