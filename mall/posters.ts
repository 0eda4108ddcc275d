import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { StockedGoods } from './goods.ts'
import type { Visit } from './answer.ts'
import { qrCode } from './qr.ts'

/** A code with the whole address of a page: the phone's own camera opens it, too. */
export const codeOf = (route: string, { headers: { referer } }: Visit) =>
  qrCode(referer ? `${new URL(referer).origin}/#${route}` : route)

const safe = (text: string) => text.replace(/[<>&]/g, '')

/** A poster that a member passes on: a drawing with the goods' picture and their code inside it, as one address. */
export async function posterOf(
  { id, pictures, name, subtitle, price }: StockedGoods,
  visit: Visit,
  address = `/pages/goods/detail?proId=${id}`,
) {
  const { member } = visit
  const file = await readFile(join(import.meta.dirname, 'pictures', pictures[0]!))
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1060" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif">
<rect width="750" height="1060" fill="#fff"/>
<image href="data:image/webp;base64,${file.toString('base64')}" width="750" height="750"/>
<text x="40" y="836" font-size="56" font-weight="700" fill="#bc0100">¥${price.toFixed(2)}</text>
<text x="40" y="900" font-size="36" font-weight="700" fill="#222">${safe(name).slice(0, 14)}</text>
<text x="40" y="950" font-size="28" fill="#767676">${safe(subtitle).slice(0, 18)}</text>
<text x="40" y="1018" font-size="26" fill="#767676">${safe(member.nickname)} 推荐给你 · Orvane 商城</text>
<image href="${codeOf(`${address}&pid=${member.id}&source=2`, visit)}" x="570" y="790" width="150" height="150"/>
</svg>`
  return { pic_url: `data:image/svg+xml,${encodeURIComponent(svg)}` }
}
