import type { Amount } from '@/server/endpoint'

/** A length that a block's settings give for a 750 wide phone. */
export const rpx = (length: Amount) => `${Number(length) / 100}rem`
