/** With `appointment` in its address, a service's page offers to book. The mall's own links have this value. */
export const withBookingButton = { appointment: 123 } as const
