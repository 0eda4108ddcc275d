import type { AlbumPoster, PosterElement } from '@/server/album'
import { fetchImage } from '@/shell/pictures'

export const WIDTH = 295
export const HEIGHT = 401
/** Drawn larger than shown, so that the QR code can be scanned. */
const SCALE = 3

const number = (value: number | string | undefined) => Number(value) || 0

/** Places a picture on the smaller poster: the free space around it is scaled. */
export function pictureAt({ left, top, size }: PosterElement) {
  const side = (number(size) * WIDTH) / 375
  return {
    size: side,
    left: (number(left) * (WIDTH - side)) / (375 - number(size)),
    top: (number(top) * (HEIGHT - side)) / (667 - number(size)),
  }
}

export const textAt = ({ left, top }: PosterElement) => ({
  left: (number(left) * WIDTH) / 375,
  top: (number(top) * HEIGHT) / 667,
})

/** Draws the poster. Fails when one of its pictures can't be loaded. */
export async function drawPoster(
  { bg_pic, head, name, qr_code }: AlbumPoster,
  viewer?: { avatar: string; nickname?: string },
): Promise<string> {
  const [ground, code, face] = await Promise.all([
    fetchImage(bg_pic!.url!),
    qr_code?.is_show && qr_code.file ? fetchImage(qr_code.file) : undefined,
    head?.is_show && viewer ? fetchImage(viewer.avatar) : undefined,
  ])
  const canvas = document.createElement('canvas')
  canvas.width = WIDTH * SCALE
  canvas.height = HEIGHT * SCALE
  const pen = canvas.getContext('2d')!
  pen.scale(SCALE, SCALE)
  pen.drawImage(ground, 0, 0, WIDTH, HEIGHT)
  if (face) {
    const { left, top, size } = pictureAt(head!)
    pen.save()
    pen.beginPath()
    pen.arc(left + size / 2, top + size / 2, size / 2, 0, 2 * Math.PI)
    pen.clip()
    pen.drawImage(face, left, top, size, size)
    pen.restore()
  }
  if (name?.is_show && viewer?.nickname) {
    const { left, top } = textAt(name)
    const font = number(name.font) || 14
    pen.font = `${font}px sans-serif`
    pen.fillStyle = name.color || '#000'
    pen.fillText(viewer.nickname, left, top + font)
  }
  if (code) {
    const { left, top, size } = pictureAt(qr_code!)
    pen.drawImage(code, left, top, size, size)
  }
  return canvas.toDataURL('image/png')
}
