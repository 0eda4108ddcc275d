import { toast } from './feedback'

/** Puts a text on the clipboard and says whether that went well. */
export async function copyText(text: string | number, said = '复制成功'): Promise<boolean> {
  const copied = await write(String(text))
  if (copied) toast(said, { icon: 'success' })
  else toast('复制失败')
  return copied
}

/** The same without a word to the user. */
export async function write(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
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
