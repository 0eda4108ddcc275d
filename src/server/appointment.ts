import { endpoint } from './endpoint'

/** What a member shows at the store to have a booking written off. */
export interface ClerkCode {
  /** Address of the code's picture. */
  pick_code_ercode: string
  pick_code: string
  store: { name: string; mobile: string; address: string }
  person: { name: string; mobile: string }
}

/** Bookings: the mall's sub-group "plugin.appointment". */
export const appointment = {
  clerk_code: endpoint<{ id: number }, ClerkCode>('plugin/booking/api/order-list/clerk-code'),
}
