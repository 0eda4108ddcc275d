import type { CertificateHolder, CertificateLayout, CertificateTemplate } from '@/server/certificate'
import { fetchImage } from '@/shell/pictures'

const WIDTH = 750
const HEIGHT = 1334
const LINE = 20

export interface Holder extends CertificateHolder {
  nickname?: string
  mobile?: string
  avatar?: string
}

/** Breaks a text into lines no wider than the box; every line has at least one character. */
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

/** A picture that fails to load is left out. */
const fetched = async (address: string | undefined) =>
  address ? fetchImage(address).catch(() => undefined) : undefined

type Name = keyof CertificateLayout

/** Draws a certificate on a new canvas; undefined where the browser has no 2D canvas. */
export async function drawCertificate({ id, value }: CertificateTemplate, holder: Holder) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: WIDTH, height: HEIGHT })
  const pen = canvas.getContext('2d')
  if (!pen) return undefined
  const shown = (name: Name) => (value[name]?.is_show === 1 ? value[name] : undefined)
  const [ground, picture, head, code] = await Promise.all([
    fetched(shown('bg_pic')?.url),
    fetched(shown('pic')?.url),
    fetched(shown('head') && holder.avatar),
    fetched(shown('qr_code') && holder.h5_qrcode),
  ])

  const paint = (image: HTMLImageElement | undefined, name: Name) => {
    const { left, top, size, width = size, height = size } = value[name]!
    if (image) pen.drawImage(image, Number(left), Number(top), Number(width), Number(height))
  }
  const write = (name: Name, text: string | undefined) => {
    const element = shown(name)
    if (!element || !text) return
    const { left, top, font = 14, color = '#222', width } = element
    const size = Number(font) * 2
    pen.font = `${size}px 'PingFang SC', 'Noto Sans CJK SC', sans-serif`
    pen.fillStyle = color
    const lines = name === 'desc' ? linesOf(text, Number(width) || 0, line => pen.measureText(line).width) : [text]
    // Some templates set fonts larger than the line height.
    const step = Math.max(LINE, size * 1.1)
    lines.forEach((line, at) => pen.fillText(line, Number(left), Number(top) + size + step * at))
  }

  if (ground) pen.drawImage(ground, 0, 0, WIDTH, HEIGHT)
  if (shown('pic')) paint(picture, 'pic')
  if (head) {
    const { left, top, size } = value.head!
    const radius = Number(size) / 2
    pen.save()
    pen.beginPath()
    pen.arc(Number(left) + radius, Number(top) + radius, radius, 0, 2 * Math.PI)
    pen.clip()
    pen.drawImage(head, Number(left), Number(top), 2 * radius, 2 * radius)
    pen.restore()
  }
  write('nickname', holder.nickname)
  write('mobile', holder.mobile)
  write('certificate_code', `${holder.id}${Math.round(Date.now() / 1000)}${id}`)
  write('desc', value.desc?.text)
  write('user_level', holder.level_text)
  if (shown('qr_code')) paint(code, 'qr_code')
  return canvas
}
