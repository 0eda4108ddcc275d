/** The search page's `type` when it searches for courses. */
export const COURSE_SEARCH = 2
