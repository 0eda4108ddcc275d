/** Bytes of a video in a chain. */
export const LARGEST_VIDEO = 5_120_000
