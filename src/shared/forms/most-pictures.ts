/** The default limit of pictures in a form. */
export const MOST_PICTURES = 9
