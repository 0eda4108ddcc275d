import { toast } from './feedback'

/** Puts a text on the clipboard and says whether that went well. */
export async function copyText(text: string | number, said = '复制成功'): Promise<boolean> {
  const copied = await write(String(text))
  if (copied) toast(said, { icon: 'success' })
  else toast('复制失败')
  return copied
}

const itemOf = (kinds: Record<string, string>) =>
  new ClipboardItem(Object.fromEntries(Object.entries(kinds).map(([type, text]) => [type, new Blob([text], { type })])))

/** The same without a word to the user; programs that paste more than plain text get `html`. */
export async function write(text: string, html?: string): Promise<boolean> {
  try {
    if (html) await navigator.clipboard.write([itemOf({ 'text/plain': text, 'text/html': html })])
    else await navigator.clipboard.writeText(text)
    return true
  } catch {
    if (html) return write(text)
    // Pages without https have no clipboard of their own, but may copy what is selected.
    const field = document.createElement('textarea')
    field.value = text
    field.readOnly = true
    field.style.position = 'fixed'
    document.body.append(field)
    field.select()
    const copied = document.execCommand?.('copy') ?? false
    field.remove()
    return copied
  }
}
