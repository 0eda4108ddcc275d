import type { Relay } from '@/server/relay'
import type { ShareCard } from '@/shell/stack'

/** A browser's share sheet takes a link and no picture. */
export const cardOf = ({ id, title }: Pick<Relay, 'id' | 'title'>): ShareCard => ({
  title,
  path: `/plugins3/Solitaire/details/details?relayId=${id}`,
})

export async function shareChain(chain: Pick<Relay, 'id' | 'title'>) {
  const { shareCard } = await import('@/shell/share')
  await shareCard(cardOf(chain))
}
