import { toast } from './feedback'

/** Copies a text and shows whether that worked. */
export async function copyText(text: string | number, message = '复制成功'): Promise<boolean> {
  const copied = await copySilently(String(text))
  if (copied) toast(message, { icon: 'success' })
  else toast('复制失败')
  return copied
}

const itemOf = (kinds: Record<string, string>) =>
  new ClipboardItem(Object.fromEntries(Object.entries(kinds).map(([type, text]) => [type, new Blob([text], { type })])))

/** Copies a text without a message. Programs that paste more than plain text get `html`. */
export async function copySilently(text: string, html?: string): Promise<boolean> {
  try {
    if (html) await navigator.clipboard.write([itemOf({ 'text/plain': text, 'text/html': html })])
    else await navigator.clipboard.writeText(text)
    return true
  } catch {
    if (html) return copySilently(text)
    // Without https there is no clipboard API, but selected text can be copied.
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
