import type { ChainRecord } from '@/server/chain'
import { shareCard } from '@/session/share'
import type { ShareCard } from '@/shell/stack'

/** Has no picture, since the browser's share sheet takes only a link. */
export const cardOf = ({ id, title }: Pick<ChainRecord, 'id' | 'title'>): ShareCard => ({
  title,
  path: `/plugins3/Solitaire/details/details?relayId=${id}`,
})

export const shareChain = (chain: Pick<ChainRecord, 'id' | 'title'>) => shareCard(() => cardOf(chain))
