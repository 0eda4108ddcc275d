import { blobOf, readImage } from './pictures'

/** Bytes from which on a picture is made smaller. */
const BIG = 1_000_000
/** Pixels of the long side afterwards. */
const LONGEST_SIDE = 1600
/** The short side of a long screenshot stays this long, so that it can be read. */
const READABLE_WIDTH = 1080

let last: Promise<unknown> = Promise.resolve()
/**
 * Makes a large picture smaller before it is uploaded. One at a time: nine of them would fill the phone's memory. The
 * result can be sent again later; the chosen file may be unreadable by then, such as after a look at another app.
 */
export function compress(file: File): Promise<File> {
  const small = last.then(() => shrink(file))
  last = small
  return small
}

async function shrink(file: File): Promise<File> {
  // Photos are always drawn anew: that removes the place where they were taken, and only Safari shows HEIC.
  const isPhoto = /jpeg|hei[cf]/.test(file.type)
  // An animated picture would lose its movement.
  const isDrawn = isPhoto || (file.size > BIG && file.type !== 'image/gif')
  // What the browser can't read, or has no memory for, the mall may read.
  const small = isDrawn && (await draw(file).catch(() => undefined))
  if (small && (isPhoto || small.size < file.size))
    return new File([small], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: 'image/jpeg' })
  return copy(file).catch(() => file)
}

/** Draws a picture at the size for the upload. */
async function draw(file: File): Promise<Blob> {
  const image = await readImage(file)
  const { naturalWidth: width, naturalHeight: height } = image
  const fitting = Math.max(LONGEST_SIDE / Math.max(width, height), READABLE_WIDTH / Math.min(width, height))
  const scale = Math.min(1, fitting)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  // With this, Chromium decodes a JPEG at a smaller size. At full size, a photo of 50 megapixels can end the page.
  const pen = canvas.getContext('2d', { willReadFrequently: true })!
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(image, 0, 0, canvas.width, canvas.height)
  return blobOf(canvas, 'image/jpeg')
}

/** Reads a file into memory, without the entry that leads to the coordinates of a photo. */
async function copy(file: File): Promise<File> {
  const data = new DataView(await file.arrayBuffer())
  for (let at = 0; at + 8 <= data.byteLength; at++) {
    // Tag 8825, a number of type 4, one of them: in either byte order.
    const [start, count] = [data.getUint32(at), data.getUint32(at + 4)]
    if ((start === 0x88250004 && count === 1) || (start === 0x25880400 && count === 0x01000000)) data.setUint16(at, 0)
  }
  return new File([data], file.name, file)
}
