/** The status of an application at the mall. */
export const ReviewStatus = { inReview: 0, approved: 1, refused: 2 } as const
export type ReviewStatus = (typeof ReviewStatus)[keyof typeof ReviewStatus]
