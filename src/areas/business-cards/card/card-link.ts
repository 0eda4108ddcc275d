import { businessCardApi, type BusinessCard } from '@/server/business-card'
import { post } from '@/session/request'
import { copyText } from '@/shell/clipboard'
import type { ShareCard } from '@/shell/stack'

type Shown = Pick<BusinessCard, 'id' | 'user_id' | 'app_share_title'>

/** The owner's radar hears that a card was shared (5) or its number copied (8); the visitor need not wait for that. */
const report = ({ user_id, id: model_id }: Shown, track_type: 5 | 8) =>
  void post(businessCardApi.addAction, { track_user_id: user_id, model_id, track_type }).catch(() => {})

/** Whoever wants the owner's number shows on the owner's radar. */
export function copyNumber(card: Shown & Pick<BusinessCard, 'mobile'>) {
  report(card, 8)
  return copyText(card.mobile)
}

/** How a card looks that is passed on; before it is there, the directory is. */
export const linkOf = (card?: Shown, picture?: string): ShareCard =>
  card
    ? {
        title: card.app_share_title,
        picture,
        path: `/plugins/business-card/index?source=7&id=${card.id}`,
        shared: () => report(card, 5),
      }
    : { title: '名片', path: '/plugins/business-card/business-list' }
