/** Reads a text as a web address; undefined when it is none. Some browsers lack `URL.canParse`. */
export function webAddress(text: string, base?: string) {
  try {
    const address = new URL(text, base)
    return /^https?:$/.test(address.protocol) ? address : undefined
  } catch {
    return undefined
  }
}
