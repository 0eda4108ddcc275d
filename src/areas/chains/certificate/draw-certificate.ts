import type { CertificateHolder, CertificateLayout, CertificateTemplate } from '@/server/certificate'
import { drawFace, fetchImage } from '@/shell/pictures'

const WIDTH = 750
const HEIGHT = 1334
const MIN_LINE_HEIGHT = 20

export interface Holder extends CertificateHolder {
  nickname?: string
  mobile?: string
  avatar?: string
}

/** Breaks a text into lines. A line is full once it reaches the width, which its last character may exceed. */
export function linesOf(text: string, width: number, measure: (line: string) => number): string[] {
  const lines: string[] = []
  let line = ''
  for (const character of text) {
    if (line && measure(line) >= width) {
      lines.push(line)
      line = ''
    }
    line += character
  }
  return line ? [...lines, line] : lines
}

/** Undefined for a picture that fails to load: it is left out. */
const fetchPicture = async (address: string | undefined) =>
  address ? fetchImage(address).catch(() => undefined) : undefined

type ElementName = keyof CertificateLayout

/** Draws a certificate on a new canvas; undefined where the browser has no 2D canvas. */
export async function drawCertificate({ id, value }: CertificateTemplate, holder: Holder) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: WIDTH, height: HEIGHT })
  const context = canvas.getContext('2d')
  if (!context) return undefined
  /** An element of the template, unless the template hides it. */
  const shown = (name: ElementName) => (value[name]?.is_show === 1 ? value[name] : undefined)
  const [background, picture, avatar, qrCode] = await Promise.all([
    fetchPicture(shown('bg_pic')?.url),
    fetchPicture(shown('pic')?.url),
    fetchPicture(shown('head') && holder.avatar),
    fetchPicture(shown('qr_code') && holder.h5_qrcode),
  ])

  const paint = (image: HTMLImageElement | undefined, name: ElementName) => {
    const { left, top, size, width = size, height = size } = value[name]!
    if (image) context.drawImage(image, Number(left), Number(top), Number(width), Number(height))
  }
  const write = (name: ElementName, text: string | undefined) => {
    const element = shown(name)
    if (!element || !text) return
    const { left, top, font = 14, color = '#222', width } = element
    // The mall's `font` is half the size.
    const size = Number(font) * 2
    context.font = `${size}px 'PingFang SC', 'Noto Sans CJK SC', sans-serif`
    context.fillStyle = color
    const lines = name === 'desc' ? linesOf(text, Number(width) || 0, line => context.measureText(line).width) : [text]
    // In some templates the font is larger than the minimum line height.
    const lineHeight = Math.max(MIN_LINE_HEIGHT, size * 1.1)
    lines.forEach((line, index) => context.fillText(line, Number(left), Number(top) + size + lineHeight * index))
  }

  if (background) context.drawImage(background, 0, 0, WIDTH, HEIGHT)
  if (shown('pic')) paint(picture, 'pic')
  if (avatar) {
    const { left, top, size } = value.head!
    drawFace(context, avatar, { left: Number(left), top: Number(top), size: Number(size) })
  }
  write('nickname', holder.nickname)
  write('mobile', holder.mobile)
  write('certificate_code', `${holder.id}${Math.round(Date.now() / 1000)}${id}`)
  write('desc', value.desc?.text)
  write('user_level', holder.level_text)
  if (shown('qr_code')) paint(qrCode, 'qr_code')
  return canvas
}
