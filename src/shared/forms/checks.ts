export const isMobile = (text: string | number | undefined) => /^1\d{10}$/.test(String(text ?? ''))

/** A stricter check, for numbers that the mall doesn't know yet. */
export const isValidNewMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

export const isWholeNumber = (text: string | number) => /^\d+$/.test(String(text))

/** For identity numbers: phones type a small "x" as the check digit, which has to be a capital one. */
export const inCapitals = (text: string) => text.toUpperCase()
