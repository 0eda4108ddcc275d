import type { ClientInfo } from '@/server/business-card'
import { stored, storedInTab } from '@/shell/storage'

/** The add command that a new card is made with. */
export const cardToken = stored<string>('card_token')
/** What is known of the client whose form was opened last in this tab, and who that is. */
export const basicInfo = storedInTab<Partial<ClientInfo> & { id: number; user_id?: string }>('basic_info')
