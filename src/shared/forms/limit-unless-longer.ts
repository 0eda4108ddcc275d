/** A field's `maxlength`. A longer text that the mall has stored is kept: the field would cut it as soon as it is drawn. */
export const limitUnlessLonger = (limit: number, text: string) => Math.max(limit, text.length)
