import type { VideoBuyer } from '@/server/short-video'

/** Of a buyer's name only the first character is told. */
export const buyerText = ({ nickname, num }: VideoBuyer) => `${[...(nickname ?? '')][0] ?? ''}***购买了${num || 1}件`
