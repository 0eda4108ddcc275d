import { user } from '@/server/user'
import { formatAddress, parseAddress } from '@/shell/address'
import { write } from '@/shell/clipboard'
import { toast } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import type { CardWriter, ShareCard } from '@/shell/stack'
import { userInfo } from './member'
import { welcome } from './profile'
import { post, tell } from './request'
import { isLogin } from './session'

/** The link that opens an address of the app. It names who shares, unless the address names somebody. */
function linkTo(address: string) {
  const { path, query } = parseAddress(address)
  const named = formatAddress(path as PagePath, { ...query, pid: query.pid || userInfo.value?.user_id })
  return new URL(`#${named}`, location.href.split(/[?#]/)[0]).href
}

/** The card for programs that paste more than plain text: picture, title and link. */
function drawn({ title, picture }: ShareCard, url: string) {
  const link = document.createElement('a')
  link.href = url
  if (picture) {
    const image = new Image(240)
    image.src = picture
    // Elsewhere an address of the mall's own site leads nowhere unless it is whole.
    image.setAttribute('src', image.src)
    link.append(image, document.createElement('br'))
  }
  if (title) link.append(title, document.createElement('br'))
  link.append(url)
  return link.outerHTML
}

/**
 * Hands a card to the phone's share sheet; where there is none, it goes to the clipboard. Links name who shares: the card
 * is written when that is known.
 */
export async function shareCard(written: CardWriter) {
  let card: ShareCard
  try {
    if (isLogin() && !userInfo.value) welcome(await post(user.userInfo, undefined, { loading: true }))
    card = await written()
  } catch (error) {
    return tell(error)
  }
  const { title, text, path, shared } = card
  const url = linkTo(path)
  try {
    // A picture would be a file, and many apps take a file in place of the link.
    await navigator.share({ title, text, url })
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return
    // There is no sheet, or it may not open here.
    const isCopied = await write(url, drawn(card, url))
    toast(isCopied ? '链接已复制，去粘贴给好友吧' : '复制失败')
    if (!isCopied) return
  }
  await shared?.()
}
