/** In bytes. */
export const LARGEST_VIDEO = 5_120_000
