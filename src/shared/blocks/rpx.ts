import type { Amount } from '@/server/endpoint'

/** A length from a block's settings, where phones are 750 wide. 1rem is 100 of that. */
export const rpx = (length: Amount) => `${Number(length) / 100}rem`
