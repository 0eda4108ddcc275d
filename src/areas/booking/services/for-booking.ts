/** Opens a service's page for booking: any `appointment` does, and the mall's own links have this one. */
export const forBooking = { appointment: 123 } as const
