import type { Relay } from '@/server/relay'
import { shareCard } from '@/session/share'
import type { ShareCard } from '@/shell/stack'

/** A browser's share sheet takes a link and no picture. */
export const cardOf = ({ id, title }: Pick<Relay, 'id' | 'title'>): ShareCard => ({
  title,
  path: `/plugins3/Solitaire/details/details?relayId=${id}`,
})

export const shareChain = (chain: Pick<Relay, 'id' | 'title'>) => shareCard(() => cardOf(chain))
