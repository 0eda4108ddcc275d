import type { AlbumPoster, PosterElement } from '@/server/album'
import { drawFace, fetchImage } from '@/shell/pictures'

/** The size of the poster on the screen, in px. */
export const WIDTH = 295
export const HEIGHT = 401
/** Drawn larger than shown, so that the QR code can be scanned. */
const SCALE = 3

/** The mall places the parts of a poster on a canvas of this size. */
const MALL_WIDTH = 375
const MALL_HEIGHT = 667

const numberOf = (value: number | string | undefined) => Number(value) || 0

/** The size and place of a picture on the poster. One at the edge of the mall's canvas is at the poster's edge, too. */
export function pictureAt({ left, top, size }: PosterElement) {
  const side = (numberOf(size) * WIDTH) / MALL_WIDTH
  return {
    size: side,
    left: (numberOf(left) * (WIDTH - side)) / (MALL_WIDTH - numberOf(size)),
    top: (numberOf(top) * (HEIGHT - side)) / (MALL_HEIGHT - numberOf(size)),
  }
}

/** The place of a text on the poster. */
export const textAt = ({ left, top }: PosterElement) => ({
  left: (numberOf(left) * WIDTH) / MALL_WIDTH,
  top: (numberOf(top) * HEIGHT) / MALL_HEIGHT,
})

/** Draws the poster. Fails when one of its pictures can't be loaded. */
export async function drawPoster(
  { bg_pic, head, name, qr_code }: AlbumPoster,
  viewer?: { avatar: string; nickname?: string },
): Promise<string> {
  const [background, qrCode, avatar] = await Promise.all([
    fetchImage(bg_pic!.url!),
    qr_code?.is_show && qr_code.file ? fetchImage(qr_code.file) : undefined,
    head?.is_show && viewer ? fetchImage(viewer.avatar) : undefined,
  ])
  const canvas = document.createElement('canvas')
  canvas.width = WIDTH * SCALE
  canvas.height = HEIGHT * SCALE
  const context = canvas.getContext('2d')!
  context.scale(SCALE, SCALE)
  context.drawImage(background, 0, 0, WIDTH, HEIGHT)
  if (avatar) drawFace(context, avatar, pictureAt(head!))
  if (name?.is_show && viewer?.nickname) {
    const { left, top } = textAt(name)
    const font = numberOf(name.font) || 14
    context.font = `${font}px sans-serif`
    context.fillStyle = name.color || '#000'
    context.fillText(viewer.nickname, left, top + font)
  }
  if (qrCode) {
    const { left, top, size } = pictureAt(qr_code!)
    context.drawImage(qrCode, left, top, size, size)
  }
  return canvas.toDataURL('image/png')
}
