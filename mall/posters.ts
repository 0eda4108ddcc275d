import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { LinkSource } from '../src/server/goods.ts'
import type { Visit } from './answer.ts'
import type { StockedGoods } from './goods.ts'
import { yuan } from './money.ts'
import { LONGEST_CODE, qrCode } from './qr.ts'

/**
 * A QR code for a page. It holds the full address, which a phone's camera can open, unless that is too long for a code.
 */
export function pageCode(route: string, { headers: { referer } }: Visit) {
  const whole = referer ? `${new URL(referer).origin}/#${route}` : route
  return qrCode(whole.length > LONGEST_CODE ? route : whole)
}

/** Shortens a text and removes characters with a meaning in SVG. */
const fit = (text: string, most: number) =>
  (text.length > most ? `${text.slice(0, most - 1)}…` : text).replace(/[<>&]/g, '')

/** A poster as one SVG data address, with picture, texts and QR code. */
async function drawn(picture: string, height: number, words: string, code: string) {
  const file = await readFile(join(import.meta.dirname, 'pictures', picture))
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1060" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif">
<image href="data:image/webp;base64,${file.toString('base64')}" width="750"/>
<rect y="${height}" width="750" height="${1060 - height}" fill="#fff"/>
${words}
<image href="${code}" x="570" y="${height + 40}" width="150" height="150"/>
</svg>`
  return { pic_url: `data:image/svg+xml,${encodeURIComponent(svg)}` }
}

/** A poster for sharing goods. */
export const posterOf = (
  { id, pictures, name, subtitle, price }: StockedGoods,
  visit: Visit,
  address = `/pages/goods/detail?proId=${id}`,
) =>
  drawn(
    pictures[0]!,
    750,
    `<text x="40" y="836" font-size="56" font-weight="700" fill="#bc0100">¥${yuan(price)}</text>
<text x="40" y="900" font-size="36" font-weight="700" fill="#222">${fit(name, 14)}</text>
<text x="40" y="950" font-size="28" fill="#767676">${fit(subtitle, 18)}</text>
<text x="40" y="1018" font-size="26" fill="#767676">${fit(visit.member.nickname, 10)} 推荐给你 · Orvane 商城</text>`,
    pageCode(`${address}&pid=${visit.member.id}&source=${LinkSource.goodsPoster}`, visit),
  )

/** A member's invitation poster in one of the mall's designs. */
export const invitationPoster = (design: string, visit: Visit) =>
  drawn(
    design,
    850,
    `<text x="40" y="950" font-size="40" font-weight="700" fill="#222">${fit(visit.member.nickname, 6)} 邀请你一起逛</text>
<text x="40" y="1005" font-size="28" fill="#767676">扫一扫，进 Orvane 商城</text>`,
    pageCode(`/pages/index/index?pid=${visit.member.id}&source=${LinkSource.home}`, visit),
  )
