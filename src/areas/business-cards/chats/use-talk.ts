import type { ChatPerson } from '@/server/card-chat'
import { mustKeep, useAction } from '@/shared/requests/use-action'
import { usePage } from '@/shell/use-page'
import { otherInfo } from './chat'

/** Opens the talk with somebody. */
export function useTalk() {
  const { push } = usePage()
  return useAction((other: ChatPerson) => {
    mustKeep(otherInfo, other)
    return push('plugins/business-card/message/detail')
  })
}
