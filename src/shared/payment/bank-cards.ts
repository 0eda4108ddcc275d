/** `type` in the address of the page for quick pay, which otherwise signs a card. */
export const QuickPayType = { unsign: 7, pay: 10 } as const

/** The number in groups of four, as on the card. */
export const inGroups = (cardNumber: string) => cardNumber.replace(/\D/g, '').replace(/\d{4}(?=\d)/g, '$& ')

/** The number with only its last four digits. */
export const maskedNumber = (cardNumber = '') => `•••• •••• •••• ${cardNumber.slice(-4)}`
