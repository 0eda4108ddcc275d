/** `type` in the address of the page for quick pay, which otherwise signs a card. */
export const QuickPayType = { unsign: 7, pay: 10 } as const

/** A number as it stands on the card. */
export const inGroups = (cardNumber: string) => cardNumber.replace(/\D/g, '').replace(/\d{4}(?=\d)/g, '$& ')

/** Four digits are enough to know one's own card, and tell nothing to whoever looks over the shoulder. */
export const maskedNumber = (cardNumber = '') => `•••• •••• •••• ${cardNumber.slice(-4)}`
