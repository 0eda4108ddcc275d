import type { DrawNews } from '@/server/group-draw'
import type { OrderTickerBlock } from '@/server/page-block'

/** How `OrderTicker` looks on the pages of draws. Type 1: pill-shaped entries. */
export const tickerLook: OrderTickerBlock = { opened: 1, type: 1, background: '#000', opacity: 0.55, width: 380 }

/** The latest draws, as `OrderTicker` asks for them. */
export const newsOf = (list: DrawNews[]) => async () =>
  (list ?? []).map(({ avatar_url, text }) => ({ avatar_url, remark: text }))
