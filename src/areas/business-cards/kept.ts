import type { ClientInfo } from '@/server/business-card'
import { stored } from '@/shell/storage'

/** The add command that a new card is made with. */
export const cardToken = stored<string>('card_token')
/** What is known of the client whose page was opened last. */
export const basicInfo = stored<ClientInfo>('basic_info')
