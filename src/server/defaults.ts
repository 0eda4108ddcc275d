import { endpoint } from './endpoint'
import type { Upload } from './upload'

/** The mall's group "default": logins, phone numbers, uploads, agreements. */
export const defaults = {
  phoneCode: endpoint<{ mobile: string }, null>('api/identity/phone-code'),
  upload: endpoint<FormData, Upload>('api/user/upload'),
}
