import { business, type BusinessCard } from '@/server/business-card'
import { post } from '@/session/request'

/** How a card looks that is passed on. */
export const linkOf = (card: BusinessCard) => ({
  title: card.app_share_title,
  path: `/plugins/business-card/index?source=7&id=${card.id}`,
})

/** The owner's radar hears that a card was shared (5) or its number copied (8); the visitor need not wait for that. */
export const report = ({ user_id, id: model_id }: BusinessCard, track_type: 5 | 8) =>
  void post(business.add_track, { track_user_id: user_id, model_id, track_type }).catch(() => {})
