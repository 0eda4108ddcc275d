import { cover } from './cover'
import { download, saveFile, savesFiles } from './download'
import { confirm, toast } from './feedback'
import { overlayProps } from './focus'
import { pickFiles } from './pick-files'
import { openSheet } from './sheet'

const JPEG_QUALITY = 0.85

/**
 * Lets the user choose up to `count` pictures; an empty list when they cancel. `limitInMessage` is the number that the
 * message about too many pictures gives.
 */
export async function choosePictures(count: number, { camera = false, limitInMessage = count } = {}): Promise<File[]> {
  const files = await pickFiles('image/*', { many: count > 1, camera })
  if (files.length > count) toast(`最多可上传${limitInMessage}张图片`)
  return files.slice(0, count)
}

export const blobOf = (canvas: HTMLCanvasElement, type: string) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('empty canvas'))), type, JPEG_QUALITY),
  )

/** Reads a list of pictures: the mall sends some as JSON text, and a single picture as its address. */
export function pictureList(pictures: string[] | string | undefined): string[] {
  if (typeof pictures !== 'string') return pictures ?? []
  if (!pictures.startsWith('[') && !pictures.endsWith(']')) return pictures ? [pictures] : []
  try {
    return JSON.parse(pictures) as string[]
  } catch {
    return []
  }
}

let isTakenBack = false
/**
 * Vant passes these on to the preview's pop-up. It would take a touch that the phone cancels, as when a swipe back begins,
 * for a tap that closes the preview, and the swipe would then close the page below. It needs to hear of it all the same: a
 * picture that was being moved aside goes back to its place.
 */
const popupProps: object = {
  'aria-label': '图片',
  overlayProps,
  onTouchstart: () => void (isTakenBack = false),
  onTouchcancel: () => void (isTakenBack = true),
}

/** Shows pictures on the whole screen, beginning with the one at the index `first`. */
export async function previewPictures(pictures: string[] | string, first = 0) {
  const images = pictureList(pictures)
  if (!images.length) return
  await openSheet(() => import('./picture-preview'), {
    images,
    startPosition: Math.min(first, images.length - 1),
    showIndex: images.length > 1,
    closeOnPopstate: false,
    beforeClose: () => !isTakenBack,
    ...popupProps,
  })
}

export async function readImage(picture: Blob): Promise<HTMLImageElement> {
  const image = new Image()
  const src = URL.createObjectURL(picture)
  // `decode()` and `createImageBitmap` would hold it in memory at full size.
  await new Promise((onload, onerror) => Object.assign(image, { onload, onerror, src })).finally(() =>
    URL.revokeObjectURL(src),
  )
  return image
}

/** Loads a picture for a canvas whose content will be read. */
export const fetchImage = async (address: string) => readImage(await download(address))

/** Draws a person's picture in a circle. As on the pages, a tall or wide one loses its edges. */
export function drawFace(
  context: CanvasRenderingContext2D,
  picture: HTMLImageElement,
  { left, top, size }: { left: number; top: number; size: number },
) {
  const scale = size / Math.min(picture.naturalWidth, picture.naturalHeight)
  const width = picture.naturalWidth * scale
  const height = picture.naturalHeight * scale
  context.save()
  context.beginPath()
  context.arc(left + size / 2, top + size / 2, size / 2, 0, 2 * Math.PI)
  context.clip()
  context.drawImage(picture, left + (size - width) / 2, top + (size - height) / 2, width, height)
  context.restore()
}

/** Turns an SVG into a PNG: the phone's album shows no SVG. */
async function pngOf(drawing: Blob): Promise<Blob> {
  const image = await readImage(drawing)
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')!.drawImage(image, 0, 0)
  return blobOf(canvas, 'image/png')
}

type Picture = string | HTMLCanvasElement

async function fileOf(picture: Picture): Promise<File> {
  const loaded = typeof picture === 'string' ? await download(picture) : await blobOf(picture, 'image/png')
  const { type } = loaded
  if (!type.startsWith('image/')) throw new Error(`${type} is no picture`)
  const shown = type.startsWith('image/svg') ? await pngOf(loaded) : loaded
  const ending = shown.type.replace('image/', '').replace(/\W.*/, '')
  return new File([shown], `${Date.now()}.${ending}`, { type: shown.type })
}

/** iPhones save downloads as files: only their share sheet can save a picture or video in the album. */
const needsSheet = (files: File[]) => /iphone|ipad/i.test(navigator.userAgent) && navigator.canShare?.({ files })

/** How saving went. `shared`: only the user knows whether they have saved the files in the phone's share sheet. */
type Saving = 'saved' | 'shared' | 'closed' | 'failed'

/** Lets the user save files in the share sheet. If it doesn't open, they become downloads. */
async function openSaveSheet(files: File[], isRetry = false): Promise<Saving> {
  try {
    await navigator.share({ files })
    return 'shared'
  } catch (error) {
    const { name } = error as DOMException
    if (name === 'AbortError') return 'closed'
    // The sheet opens only right after a tap, and loading took too long.
    if (name === 'NotAllowedError' && !isRetry)
      return (await confirm({ text: '已准备好', confirm: '保存到相册' })) ? openSaveSheet(files, true) : 'closed'
    files.forEach(file => saveFile(file, file.name))
    return 'saved'
  }
}

/**
 * Saves pictures to the phone. Fails when one couldn't be loaded, and where only a long press saves pictures. `begin` is
 * called before each picture loads; the function that it returns is called afterwards.
 */
export async function savePictures(pictures: Picture[], begin?: (index: number) => () => void): Promise<Saving> {
  if (!savesFiles()) return 'failed'
  const files: File[] = []
  try {
    for (const [index, picture] of pictures.entries()) {
      const file = await fileOf(picture).finally(begin?.(index))
      if (needsSheet([file])) files.push(file)
      else saveFile(file, file.name)
    }
  } catch {
    return 'failed'
  }
  return files.length ? openSaveSheet(files) : 'saved'
}

/** Saves a video or a sound file to the phone. */
export async function saveVideo(address: string, name: string, loadingText: string): Promise<Saving> {
  const media = await download(address)
    .catch(() => undefined)
    .finally(cover(loadingText))
  if (!media) return 'failed'
  const file = new File([media], name, { type: media.type })
  // The album takes no sound.
  if (!media.type.startsWith('audio/') && needsSheet([file])) return openSaveSheet([file])
  saveFile(file, name)
  return 'saved'
}

/** Shown pictures that the client can't read, since their server doesn't allow it. */
const unreadable = new Set<Picture | undefined>()

/**
 * Whether only the browser's own menu can save a picture: a long press opens it. In the messaging app that menu also
 * reads QR codes.
 */
export const needsBrowserMenu = (picture?: Picture) => !savesFiles() || unreadable.has(picture)

/** Saves one picture and shows how that went. */
export async function keepPicture(picture: Picture) {
  const saving = await savePictures([picture])
  if (saving === 'saved') toast('保存成功')
  if (saving !== 'failed') return
  if (navigator.onLine) unreadable.add(picture)
  toast(needsBrowserMenu(picture) ? '请长按图片保存' : '保存失败,请稍后重试')
}
