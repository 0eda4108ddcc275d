import type { DrawNews } from '@/server/group-draw'
import type { OrderTickerBlock } from '@/server/page-block'

export const tickerLook: OrderTickerBlock = { opened: 1, type: 1, background: '#000', opacity: 0.55, width: 380 }

export const newsOf = (list: DrawNews[]) => async () =>
  (list ?? []).map(({ avatar_url, text }) => ({ avatar_url, remark: text }))
