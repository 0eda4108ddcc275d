import { userApi } from '@/server/user'
import { formatAddress, parseAddress } from '@/shell/address'
import { copySilently } from '@/shell/clipboard'
import { confirm, toast } from '@/shell/feedback'
import type { PagePath } from '@/shell/page-path'
import type { CardWriter, ShareCard } from '@/shell/stack'
import { userInfo } from './member'
import { applyProfile } from './profile'
import { askMall, showError } from './request'
import { isLogin, session } from './session'

/**
 * The link to an address of the app. Its `pid` is the member who shares, also after their login has expired, unless the
 * address has one. A visitor passes on the member whose link led here.
 */
function linkTo(address: string) {
  const { path, query } = parseAddress(address)
  const pid = query.pid || session.member.get() || session.referrer.get()
  const named = formatAddress(path as PagePath, { ...query, pid })
  return new URL(`#${named}`, location.href.split(/[?#]/)[0]).href
}

/** The card as HTML, for programs that paste more than plain text: picture, title and link. */
function htmlOf({ title, picture }: ShareCard, url: string) {
  const link = document.createElement('a')
  link.href = url
  if (picture) {
    const image = new Image(240)
    image.src = picture
    // Where the card is pasted, a relative address would lead nowhere.
    image.setAttribute('src', image.src)
    link.append(image, document.createElement('br'))
  }
  if (title) link.append(title, document.createElement('br'))
  link.append(url)
  return link.outerHTML
}

/**
 * Opens the phone's share sheet with a card; where there is none, copies the card. `writeCard` runs once the profile is
 * here: the card's link names the member.
 */
export async function shareCard(writeCard: CardWriter) {
  let card: ShareCard
  try {
    if (isLogin() && !userInfo.value) applyProfile(await askMall(userApi.info, undefined, { loading: true }))
    card = await writeCard()
  } catch (error) {
    return showError(error)
  }
  const { title, text, path, shared } = card
  const url = linkTo(path)
  /** Resolves with how the link was passed on, if it was. */
  async function passOn(): Promise<'shared' | 'closed' | 'copied' | undefined> {
    try {
      // Without the picture: many apps would take that file in place of the link.
      await navigator.share({ title, text, url })
      return 'shared'
    } catch (error) {
      // After a double tap the sheet is open already.
      if (error instanceof DOMException && /Abort|InvalidState/.test(error.name)) return 'closed'
      // There is no share sheet, or it may not open here.
      return (await copySilently(url, htmlOf(card, url))) ? 'copied' : undefined
    }
  }
  let result = await passOn()
  if (!result) {
    // Safari shares and copies only right after a tap, and the profile took too long.
    if (!(await confirm({ text: '链接已准备好', confirm: '分享' }))) return
    result = await passOn()
  }
  // Nothing was shared: it isn't counted, and opens no course.
  if (result === 'closed') return
  if (result !== 'shared') toast(result ? '链接已复制，去粘贴给好友吧' : '复制失败')
  if (result) await shared?.()
}
