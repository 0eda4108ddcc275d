const marks: Record<number, string | undefined> = { 1: 'hot', 2: 'new', 3: 'sale', 4: 'recommend' }

/** The corner mark of a card: one of the site's four, or the owner's own picture. */
export const cornerMark = (style: number, own: string) =>
  style === 5 ? own : marks[style] ? `/subImg/${marks[style]}.png` : ''

/** Buttons with words are numbered from 3 here, and in another order than in the goods list. */
export const buttonShape: Record<number, number | undefined> = { 3: 3, 4: 2, 5: 4, 6: 1 }
