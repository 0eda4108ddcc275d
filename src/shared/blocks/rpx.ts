/** A length that a block's settings give for a 750 wide phone. */
export const rpx = (length: number) => `${length / 7.5}cqw`
