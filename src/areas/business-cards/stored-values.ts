import type { ClientInfo } from '@/server/business-card'
import { stored, storedInTab } from '@/shell/storage'

/** The code word that allows the member to create a card. */
export const creationCode = stored<string>('card_token')
/** The card owner's client whose details are open for editing in this browser tab. */
export const storedClient = storedInTab<Partial<ClientInfo> & { id: number; user_id?: string }>('basic_info')
