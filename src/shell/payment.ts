import { isDemoMall } from '@/server/endpoint'
import type { PaymentPayload, PayType } from '@/server/payment'
import { copyText } from './clipboard'
import { confirm, toast } from './feedback'
import { answer, CANCELLED, questions } from './overlays'
import { openSheet } from './sheet'
import { topPage } from './stack'
import { webAddress } from './web-address'

const NOT_HERE = '当前无法使用该支付方式，请换一种'

/** Address of a stand-in for the payment apps. The demo mall has one; a real mall only if it is set. */
const standIn: string | undefined = import.meta.env.MALL_PAYMENT_APP || (isDemoMall ? '/mall' : undefined)

/** Whether the page runs in the messaging app's own browser, which can pay. */
export const isWeChat = () => /MicroMessenger/i.test(navigator.userAgent)

/**
 * Pays in a payment app, with an order text ("alipay") or parameters. True once it is paid, false when the member gave
 * up or it failed. Undefined, with a message, when this browser can't open the app; "elsewhere" when the member has copied
 * the page's address to pay in the app's own browser.
 */
export async function payByApp(
  payload: string | PaymentPayload | undefined,
  type: PayType = 'wechat',
): Promise<boolean | 'elsewhere' | undefined> {
  const hasParameters = payload && typeof payload !== 'string'
  // Only the messaging app's own parameters have a `package`.
  if (hasParameters && isWeChat() && payload.package) return payInWeChat(payload)
  if (payload && standIn && !isWeChat())
    return (await openSheet(() => import('./PaymentStandIn.vue'), { payload, type, standIn })) === true
  if (hasParameters && !isWeChat()) return (await leadToWeChat()) ? 'elsewhere' : undefined
  toast(NOT_HERE)
  return undefined
}

/** True when the member has copied the address. */
async function leadToWeChat() {
  const page = location.href
  const text = '请在微信中打开本页，用同一账号登录后付款'
  const isWanted = await confirm({ title: '微信支付', text, confirm: '复制链接' })
  if (isWanted) await copyText(page, '链接已复制')
  return isWanted
}

interface Bridge {
  invoke: (name: string, fields: object, answer: (reply: { err_msg: string }) => void) => void
}

async function payInWeChat({
  appId,
  timeStamp,
  timestamp,
  nonceStr,
  package: text,
  signType,
  paySign,
}: PaymentPayload) {
  const app = window as { WeixinJSBridge?: Bridge }
  if (!app.WeixinJSBridge)
    await new Promise(ready => document.addEventListener('WeixinJSBridgeReady', ready, { once: true }))
  const fields = { appId, timeStamp: String(timeStamp ?? timestamp), nonceStr, package: text, signType, paySign }
  return new Promise<boolean>(resolve =>
    app.WeixinJSBridge!.invoke('getBrandWCPayRequest', fields, ({ err_msg }) =>
      resolve(err_msg === 'get_brand_wcpay_request:ok'),
    ),
  )
}

/** The address of a payment page from a reply's `result`: that address, or HTML with a script that assigns it. */
export function paymentAddress(result = ''): string | undefined {
  const address = result.includes('<html>') ? /=\s*(["'])(.*?)\1/.exec(result.replace(/<[^>]*>/g, ''))?.[2] : result
  return address && webAddress(address) ? address : undefined
}

/** Opens a window after one more tap: browsers allow it only right after one. */
async function openBeside(address: string | URL, text = '在新窗口中付款，付完请回到这里'): Promise<boolean> {
  const isWanted = await confirm({ title: '支付', text, confirm: '去支付' })
  if (isWanted) open(address, '_blank', 'noopener')
  return isWanted
}

/** Opens a payment page in the payment app, or in a new window where there is no such app. True once it is open. */
export async function openInPaymentApp(address: string): Promise<boolean> {
  if (!/android|iphone|ipad/i.test(navigator.userAgent)) return openBeside(address)
  // Escaped, or the payment app would take a "&" in the address for its end. `_s` says that it comes from a web page.
  const code = encodeURIComponent(`${address}?_s=web-other`)
  // The `saId` is the app's code scanner: it opens the address as if it had been scanned.
  open(`alipays://platformapi/startapp?saId=10000007&qrcode=${code}`, '_self')
  const text = '支付宝没有打开？也可以在新窗口中付款，付完请回到这里'
  const page = topPage()
  return new Promise(resolve => {
    // Many browsers open no other apps, or only right after a tap, and don't say so. Over another page, the question would
    // seem to be about the order shown there.
    const offer = setTimeout(async () => {
      resolve(topPage() === page && (await openBeside(address, text)))
      // It would take the next attempt for this one.
      document.removeEventListener('visibilitychange', leave)
    }, 3000)
    const leave = () => {
      clearTimeout(offer)
      resolve(true)
      // The app has opened late.
      if (questions[0]?.text === text) answer(CANCELLED)
    }
    document.addEventListener('visibilitychange', leave, { once: true })
  })
}

/** Opens the web page that replaces a mini program, if the mall has one. True once it is open. */
export async function openMiniProgram(path: string): Promise<boolean> {
  const pages: string = import.meta.env.MALL_MINI_PROGRAM ?? ''
  if (webAddress(pages)?.protocol === 'https:') return openBeside(new URL(path, pages))
  toast(NOT_HERE)
  return false
}
