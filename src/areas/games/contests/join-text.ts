import type { Amount } from '@/server/endpoint'
import { told } from '@/shared/texts/told'

/** What the button says that signs somebody up. */
export const joinText = (price: Amount | undefined) => told`我要参加（支付¥${price}）` || '我要参加'
