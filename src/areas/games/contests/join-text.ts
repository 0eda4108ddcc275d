import type { Amount } from '@/server/endpoint'
import { unlessMissing } from '@/shared/texts/unless-missing'

/** The text of the button for taking part in a contest, with the fee. */
export const joinText = (price: Amount | undefined) => unlessMissing`我要参加（支付¥${price}）` || '我要参加'
