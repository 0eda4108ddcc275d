export const isMobile = (text: string | number | undefined) => /^1\d{10}$/.test(String(text ?? ''))

/** The stricter question for a number that the mall hears for the first time. */
export const isNewMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

export const isWholeNumber = (text: string | number) => /^\d+$/.test(String(text))
