/** Converts a length from a block's settings, in which phones are 750 wide. 100 of these units are 1rem. */
export const rpx = (length: string | number) => `${Number(length) / 100}rem`
