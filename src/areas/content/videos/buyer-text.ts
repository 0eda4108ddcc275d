import type { VideoBuyer } from '@/server/short-video'

/** Shows only the first character of a buyer's name. */
export const buyerText = ({ nickname, num }: VideoBuyer) => `${[...(nickname ?? '')][0] ?? ''}***购买了${num || 1}件`
