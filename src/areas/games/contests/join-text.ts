import type { Amount } from '@/server/endpoint'
import { told } from '@/shared/texts/told'

/** The text of the entry button, with the fee. */
export const joinText = (price: Amount | undefined) => told`我要参加（支付¥${price}）` || '我要参加'
