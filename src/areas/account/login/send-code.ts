import { identityApi } from '@/server/identity'
import { askMall } from '@/session/request'

/** Sends a code to members and new numbers alike. */
export const sendCode = (mobile: string) => askMall(identityApi.sendCode, { mobile, is_register: 0 })
