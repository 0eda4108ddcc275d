import { type BusinessCard, businessCardApi, CardAction } from '@/server/business-card'
import { LinkSource } from '@/server/goods'
import { askMall } from '@/session/request'
import { copyText } from '@/shell/clipboard'
import type { ShareCard } from '@/shell/stack'

type LinkedCard = Pick<BusinessCard, 'id' | 'user_id' | 'app_share_title'>

/** Reports an action to the card's owner, without waiting for the answer. */
const report = ({ user_id, id: model_id }: LinkedCard, track_type: CardAction) =>
  void askMall(businessCardApi.addAction, { track_user_id: user_id, model_id, track_type }).catch(() => {})

export function copyNumber(card: LinkedCard & Pick<BusinessCard, 'mobile'>) {
  report(card, CardAction.numberCopied)
  return copyText(card.mobile)
}

/** A link to the card, or to the list of cards while the card is loading. */
export const linkOf = (card?: LinkedCard, picture?: string): ShareCard =>
  card
    ? {
        title: card.app_share_title,
        picture,
        path: `/plugins/business-card/index?source=${LinkSource.card}&id=${card.id}`,
        shared: () => report(card, CardAction.shared),
      }
    : { title: '名片', path: '/plugins/business-card/business-list' }
