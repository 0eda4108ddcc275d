import { download, saveFile } from './download'
import { toast } from './feedback'
import { darkening } from './focus'
import { isWeChat } from './payment'
import { pickFiles } from './pick-files'
import { openSheet } from './sheet'

const BIG = 1_000_000
const LONGEST_SIDE = 1600

/** Up to `count` pictures of the phone, of `limit` in all, large ones made smaller for the way to the mall; none when the user cancels. */
export async function choosePictures(count: number, { camera = false, limit = count } = {}): Promise<File[]> {
  const files = await pickFiles('image/*', { many: count > 1, camera })
  if (files.length > count) toast(`最多可上传${limit}张图片`)
  return Promise.all(files.slice(0, count).map(compress))
}

async function compress(file: File): Promise<File> {
  // A moving picture would stand still.
  if (file.size <= BIG || file.type === 'image/gif') return file
  try {
    const bitmap = await createImageBitmap(file)
    const scale = Math.min(1, LONGEST_SIDE / Math.max(bitmap.width, bitmap.height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(bitmap.width * scale)
    canvas.height = Math.round(bitmap.height * scale)
    const pen = canvas.getContext('2d')!
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
    bitmap.close()
    const small = await blobOf(canvas, 'image/jpeg')
    return small.size < file.size
      ? new File([small], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: 'image/jpeg' })
      : file
  } catch {
    // What the browser can't read, the mall may.
    return file
  }
}

const blobOf = (canvas: HTMLCanvasElement, type: string) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('empty canvas'))), type, 0.85),
  )

/** The server writes some lists of pictures as JSON text, and single ones as they are. */
export function pictureList(pictures: string[] | string | undefined): string[] {
  if (typeof pictures !== 'string') return pictures ?? []
  if (!pictures.startsWith('[') && !pictures.endsWith(']')) return pictures ? [pictures] : []
  try {
    return JSON.parse(pictures) as string[]
  } catch {
    return []
  }
}

/** What the control hands on to its pop-up. */
const named: object = { 'aria-label': '图片', overlayProps: darkening }

/** Shows pictures on the whole screen, beginning with one of them; the last leads on to the first. */
export async function previewPictures(pictures: string[] | string, at = 0) {
  const images = pictureList(pictures)
  if (!images.length) return
  await openSheet(() => import('./picture-preview'), {
    images,
    startPosition: Math.min(at, images.length - 1),
    showIndex: images.length > 1,
    closeOnPopstate: false,
    ...named,
  })
}

/** A drawing as a picture: albums show no other. */
async function painted(drawing: Blob): Promise<Blob> {
  const image = new Image()
  image.src = URL.createObjectURL(drawing)
  await image.decode()
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')!.drawImage(image, 0, 0)
  URL.revokeObjectURL(image.src)
  return blobOf(canvas, 'image/png')
}

/** Saves a picture to the phone; false when it could not be had, or where only a long press on it saves. */
export async function savePicture(picture: string | HTMLCanvasElement): Promise<boolean> {
  if (!picture || isWeChat()) return false
  try {
    const found = typeof picture === 'string' ? await download(picture) : await blobOf(picture, 'image/png')
    const file = found.type.startsWith('image/svg') ? await painted(found) : found
    if (!file.type.startsWith('image/')) return false
    saveFile(file, `${Date.now()}.${file.type.slice(6).replace(/\W.*/, '')}`)
    return true
  } catch {
    return false
  }
}

/** The same for a tap, which says how it went. */
export const keepPicture = async (picture: string | HTMLCanvasElement) =>
  toast((await savePicture(picture)) ? '保存成功' : isWeChat() ? '请长按图片保存' : '保存失败,请稍后重试')
