import type { ChatPerson } from '@/server/card-chat'
import { mustKeep, useAction } from '@/shared/requests/use-action'
import { usePage } from '@/shell/use-page'
import { chatPartner } from './chat'

export function useOpenChat() {
  const { push } = usePage()
  return useAction((partner: ChatPerson) => {
    mustKeep(chatPartner, partner)
    return push('plugins/business-card/message/detail')
  })
}
