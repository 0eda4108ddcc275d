/** Old addresses come without https. */
const withHttps = (address: string | null | undefined) =>
  !address || address.includes('https://') ? (address ?? '') : address.replace('http://', 'https://')

/** Fetches a file. `progress` gets whole per cents if the server sends the size. */
export async function download(address: string, progress?: (percent: number) => void): Promise<Blob> {
  const file = withHttps(address)
  // The browser may have cached the picture when it was shown, without the CORS headers that reading it needs.
  const reply = await fetch(file).catch(() => fetch(file, { cache: 'reload' }))
  if (!reply.ok || !reply.body) throw new Error(`${reply.status} for ${address}`)
  const size = Number(reply.headers.get('content-length'))
  if (!progress || !size) return reply.blob()
  const pieces: Uint8Array<ArrayBuffer>[] = []
  let loaded = 0
  const reader = reply.body.getReader()
  for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
    pieces.push(piece.value)
    loaded += piece.value.length
    progress(Math.min(100, Math.floor((loaded / size) * 100)))
  }
  return new Blob(pieces, { type: reply.headers.get('content-type') ?? '' })
}

/**
 * Whether a file that the client has loaded or drawn can be saved. On Android only these browsers do it: those of other apps
 * and phone makers, Quark, QQ and others lose it and don't say so. A long press saves pictures everywhere.
 */
export const savesFiles = () =>
  /android|harmony/i.test(navigator.userAgent)
    ? /Firefox|SamsungBrowser|\) Chrome\/[\d.]+( Mobile)? Safari\/[\d.]+( EdgA\/[\d.]+)?$/.test(navigator.userAgent)
    : !/MicroMessenger/i.test(navigator.userAgent)

/** Saves a file in the phone's downloads. */
export function saveFile(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
