/** `type` in the address of the page for quick pay. Without it, the page signs a card. */
export const QuickPayType = { unsign: 7, pay: 10 } as const

const fourByFour = (text: string) => text.replace(/.{4}(?=.)/g, '$& ')

/** The digits of a typed number in groups of four, as on the card. */
export const inGroups = (cardNumber: string) => fourByFour(cardNumber.replace(/\D/g, ''))

/** A number from the mall in groups of four. Some malls hide its middle: 6225 88** **** 6688. */
export const spacedNumber = (cardNumber = '') => fourByFour(cardNumber.replace(/\s/g, ''))

/** The number with only its last four digits. */
export const maskedNumber = (cardNumber = '') => `•••• •••• •••• ${cardNumber.slice(-4)}`
