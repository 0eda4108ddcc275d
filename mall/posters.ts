import { readFile } from 'node:fs/promises'
import type { StockedGoods } from './goods.ts'
import type { Member } from './members.ts'

const safe = (text: string) => text.replace(/[<>&]/g, '')

/** A poster that a member passes on: a drawing with the goods' picture inside it, as one address. */
export async function posterOf({ pictures, name, subtitle, price }: StockedGoods, { nickname }: Member) {
  const file = await readFile(new URL(`./pictures/${pictures[0]}`, import.meta.url))
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1060" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif">
<rect width="750" height="1060" fill="#fff"/>
<image href="data:image/webp;base64,${file.toString('base64')}" width="750" height="750"/>
<text x="40" y="836" font-size="56" font-weight="700" fill="#bc0100">¥${price}</text>
<text x="40" y="900" font-size="36" font-weight="700" fill="#222">${safe(name)}</text>
<text x="40" y="950" font-size="28" fill="#767676">${safe(subtitle)}</text>
<text x="40" y="1018" font-size="26" fill="#767676">${safe(nickname)} 推荐给你 · Orvane 商城</text>
</svg>`
  return { pic_url: `data:image/svg+xml,${encodeURIComponent(svg)}` }
}
