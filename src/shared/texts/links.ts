import type { Ref } from 'vue'
import { decoded } from '@/shell/address'
import { confirm, toast } from '@/shell/feedback'
import { call } from '@/shell/phone-call'
import { openSheet } from '@/shell/sheet'
import { usePage } from '@/shell/use-page'
import { webAddress } from '@/shell/web-address'

/** Whether a text is a web address: the web view opens nothing else. */
export const isWebAddress = (text: string) => /^https?:\/\//i.test(text) && webAddress(text) !== undefined

const siteOf = ({ origin, pathname }: URL | Location) => origin + pathname.replace(/index\.html$/, '')

/** The page after the "#" in a link to this client; undefined for other links. */
function ownPage(text: string) {
  if (text.startsWith('#/')) return text.slice(1)
  const address = webAddress(text)
  if (!address || siteOf(address) !== siteOf(location)) return undefined
  return address.hash.length > 2 ? address.hash.slice(1) : `pages/index/index${address.search}`
}

export interface LinkRules {
  /** What links of an unknown type do: open the address, or nothing. By default a dialog says that they can't be opened. */
  unknownType?: 'push' | 'ignore'
  /** Shows a red packet over the page. Otherwise its own page opens. */
  redPacketAsDialog?: boolean
  /** Title of the web view. */
  title?: string
  /** The link comes from a shop, not from the mall. */
  isFromShop?: boolean
}

const MISSING = '暂未开放'

/** Shows a message if there is no such page (`isOpened` is undefined). Otherwise the tap would seem to do nothing. */
export const tellIfMissing = (isOpened: boolean | undefined) => void (isOpened === undefined && toast(MISSING))

export const useLinks = () => linksOf(usePage())

export function linksOf({
  openAddress,
  openUntrusted,
  push,
}: Pick<ReturnType<typeof usePage>, 'openAddress' | 'openUntrusted' | 'push'>) {
  /** Opens a web address in the web view, and other addresses as pages of the client. */
  async function openUrl(text = '', title?: string) {
    const address = text.trim().replace(/^(\/\/|(?=www\.))/i, 'https://')
    // "#part" leads to another part of the same text.
    if (!address || /^#(?!\/)/.test(address)) return
    const page = ownPage(address)
    tellIfMissing(
      page === undefined && isWebAddress(address)
        ? await push('pages/index/webView', { url: address, title })
        : await openUntrusted(page ?? address),
    )
  }

  /** Scans a code and opens its page, if there is one. `field` receives a bare code, such as a typed one. */
  async function openScanned(field?: Ref<string>) {
    const [{ scan }, { handleQRCode }] = await Promise.all([import('@/shell/scanner'), import('./scanned-route')])
    const text = await scan()
    if (text && field && /^\w+$/.test(text)) field.value = text
    else if (text && (await openUntrusted(handleQRCode(text))) === undefined) toast('未识别到可打开的页面')
  }

  /** Opens a link that the mall has configured. `type` says what a tap does with the address. */
  async function openLink(
    address: string | undefined,
    type = '',
    { unknownType, redPacketAsDialog, title, isFromShop }: LinkRules = {},
  ) {
    const open = async () => {
      const page = ownPage(address!)
      if (redPacketAsDialog && address!.includes('mch/red_packet/index'))
        await openSheet(() => import('@/shared/blocks/RedPacketDialog.vue'), {})
      // Operators often leave web addresses at the preset type `navigate`, which is meant for pages of the client.
      else if (page === undefined && isWebAddress(address!)) await openUrl(address, title)
      // A link with the client's own web address was copied from somewhere: it may bring another member's ids.
      else if (isFromShop || page) tellIfMissing(await openUntrusted(page ?? address!))
      else tellIfMissing(await openAddress(address!))
    }
    if (type === 'scan_code') await openScanned()
    // Links with a rule for unknown types, such as icons, say so without an address, too.
    else if (type === 'app' && (address || unknownType)) toast('请在小程序中打开')
    else if (!address) return
    else if (type === 'navigate') await open()
    // An address that isn't escaped may contain "&".
    else if (type === 'web') await openUrl(decoded(/url=(https?%3A[^&]*|.*)/is.exec(address)?.[1] ?? address), title)
    else if (type === 'call') {
      // The address may also be the number alone.
      const isCalled = call(/(?:tel[^?=&]*[=:]|^(?=[+\d]))([^&]*)/.exec(address)?.[1])
      toast(isCalled ? '打电话回调成功！' : MISSING)
    } else if (unknownType === 'push') await open()
    else if (!unknownType && type) await confirm({ title: '提示', text: `未知类型 ==> ${type}`, cancel: false })
  }

  return { openUrl, openLink, openScanned }
}
