export const isMobile = (text: string | number | undefined) => /^1\d{10}$/.test(String(text ?? ''))

export const isWholeNumber = (text: string | number) => /^\d+$/.test(String(text))
