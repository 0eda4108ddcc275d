/** The address of the web that a text is; undefined when it is none. `URL.canParse` is unknown to some browsers. */
export function webAddress(text: string, base?: string) {
  try {
    const address = new URL(text, base)
    return /^https?:$/.test(address.protocol) ? address : undefined
  } catch {
    return undefined
  }
}
