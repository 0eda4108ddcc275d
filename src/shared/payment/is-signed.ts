import { quickPayApi } from '@/server/quick-pay'
import { askMall } from '@/session/request'

/**
 * Whether a card is signed for quick pay, for when the answer to signing or unsigning was lost. Undefined if unknown.
 */
export async function isSigned(cardId: number) {
  const cards = await askMall(quickPayApi.cards, { page: 1, page_size: 20 }).catch(() => undefined)
  const card = cards?.list?.find(({ id }) => id === cardId)
  return card && Number(card.is_sign) === 1
}
