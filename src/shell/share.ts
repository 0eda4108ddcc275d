import { write } from './clipboard'
import { toast } from './feedback'
import type { ShareCard } from './stack'

/** The link that opens an address of the app. */
const linkTo = (path: string) => new URL(`#/${path.replace(/^\//, '')}`, location.href.split(/[?#]/)[0]).href

/** Hands a card to the phone's share sheet; where there is none, its link goes to the clipboard. */
export async function shareCard({ title, text, path, shared }: ShareCard) {
  const url = linkTo(path)
  try {
    await navigator.share({ title, text, url })
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return
    // There is no sheet, or it may not open here.
    const isCopied = await write(url)
    toast(isCopied ? '链接已复制，去粘贴给好友吧' : '复制失败')
    if (!isCopied) return
  }
  await shared?.()
}
