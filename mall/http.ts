import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { basename, join } from 'node:path'
import type { Duplex } from 'node:stream'
import { createWebSocketStream, WebSocketServer } from 'ws'
import { dispatch } from './answer.ts'
import { connectPhone } from './live/messenger.ts'
import { exchange, recordingAt } from './live/streams.ts'
import { drawPicture } from './pictures.ts'
import { serviceDesk } from './service-desk.ts'

// Times are written in the mall's time zone.
process.env.TZ = 'Asia/Shanghai'

// Loads all modules, which register their handlers. The relay of live video loads with the first live room.
import.meta.glob(['./**/*.ts', '!./http.ts', '!./live/media-server.ts'], { eager: true })

const ROOT = '/mall/'
/** Limits for request bodies in bytes, so that no request fills the memory. */
const LONGEST = { form: 12_000_000, other: 200_000 }
/** The oldest uploads are deleted beyond this total. */
const KEPT_BYTES = 100_000_000
const LARGEST_UPLOAD = 10_000_000

/** Files for fixed names whose last part another name has, too. */
const ALIKE: Record<string, string> = {
  'subImg/hot.png': 'hot-sale.png',
  'plugins/fundraising/assets/img/banner.png': 'help-banner.png',
  'lucky_group/assets/img/specialZone.png': 'banner-5.png',
  'web/static/icon/vorq_sc.png': 'menu-shield.png',
}

const uploads = new Map<string, { type: string; body: Buffer }>()
let uploaded = 0
let keptBytes = 0

export interface Answered {
  status: number
  type: string
  body: string | Buffer
}

const json = (body: unknown): Answered => ({ status: 200, type: 'application/json', body: JSON.stringify(body) })

/** Turns whole numbers and JSON in a query back into values. */
const readQuery = (query: URLSearchParams) =>
  Object.fromEntries(
    [...query].map(([key, value]) => [key, /^(0|-?[1-9]\d{0,14}|[[{].*)$/s.test(value) ? parsed(value) : value]),
  )

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

async function showPicture(name: string): Promise<Answered> {
  const upload = uploads.get(name)
  if (upload) return { status: 200, ...upload }
  try {
    // The client asks for some pictures by fixed names, such as "pay/balance.png".
    const known = ALIKE[name] ?? basename(name)
    const file = join(import.meta.dirname, 'pictures', known.replace(/(png|jpg)$/, 'webp'))
    return { status: 200, type: name.endsWith('mp4') ? 'video/mp4' : 'image/webp', body: await readFile(file) }
  } catch {
    return { status: 200, type: 'image/svg+xml', body: drawPicture(name) }
  }
}

/** Stores the file of a multipart body. */
async function keepUpload(headers: Record<string, string | undefined>, body: Buffer): Promise<Answered> {
  const form = await new Response(new Uint8Array(body), {
    headers: { 'content-type': headers['content-type'] ?? '' },
  }).formData()
  const file = [...form.values()].find(value => typeof value !== 'string')
  if (!file || file.size > LARGEST_UPLOAD) return json({ code: 1, msg: '上传失败', data: null })
  const id = ++uploaded
  const name = `upload-${id}`
  // Other types, such as scripts, would run with the rights of the client's origin.
  const type = /^(image|video)\//.test(file.type) ? file.type : 'application/octet-stream'
  uploads.set(name, { type, body: Buffer.from(await file.arrayBuffer()) })
  keptBytes += file.size
  for (const [oldest, { body }] of uploads) {
    if (keptBytes <= KEPT_BYTES) break
    uploads.delete(oldest)
    keptBytes -= body.length
  }
  return json({
    code: 0,
    msg: 'ok',
    data: {
      id,
      url: `${ROOT}pictures/${name}`,
      // The demo mall can't draw the first frame of a video.
      thumb_url: `${ROOT}pictures/${file.type.startsWith('video/') ? '视频封面.svg' : name}`,
    },
  })
}

/** Answers a request. Undefined if its address isn't the mall's. */
export async function respond(
  method: string,
  address: string,
  headers: Record<string, string | undefined>,
  body: Buffer,
): Promise<Answered | undefined> {
  const { pathname, searchParams } = new URL(address, 'http://mall')
  if (!pathname.startsWith(ROOT)) return undefined
  const path = decodeURIComponent(pathname.slice(ROOT.length))
  if (path.startsWith('pictures/')) return showPicture(path.slice('pictures/'.length))
  const recording = recordingAt(path)
  if (recording) return { status: 200, type: 'video/webm', body: recording }
  if (path === 'service-desk') return { status: 200, type: 'text/html; charset=utf-8', body: serviceDesk }
  if (headers['content-type'] === 'application/sdp') {
    const described = await exchange(path, searchParams.get('key'), body.toString())
    return { status: described ? 201 : 404, type: 'application/sdp', body: described ?? '' }
  }
  if (headers['content-type']?.startsWith('multipart')) return keepUpload(headers, body)
  const ask = method === 'POST' ? ((parsed(body.toString()) as object) ?? {}) : readQuery(searchParams)
  return json(await dispatch({ method, path }, ask, headers))
}

/**
 * Reads the request body. One that is too long is read to its end and dropped, so that the client still receives the
 * answer.
 */
async function bodyOf(request: IncomingMessage) {
  const longest = request.headers['content-type']?.startsWith('multipart') ? LONGEST.form : LONGEST.other
  const pieces: Buffer[] = []
  let length = 0
  for await (const piece of request as AsyncIterable<Buffer>) {
    length += piece.length
    if (length > longest) pieces.length = 0
    else pieces.push(piece)
  }
  return length > longest ? undefined : Buffer.concat(pieces)
}

const THIS_MACHINE = /^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/
/**
 * Whether the request comes from the mall's own client: other websites can send requests, too. Requests for pictures
 * carry no origin.
 */
const isForeign = ({ origin, host, 'sec-fetch-site': site }: IncomingMessage['headers']) =>
  origin === undefined ? site === 'cross-site' : !origin.endsWith(`//${host}`) && !THIS_MACHINE.test(origin)

/** The demo mall as a middleware for an HTTP server. */
export async function serve(request: IncomingMessage, response: ServerResponse, next: () => void) {
  if (!request.url?.startsWith(ROOT)) return next()
  const isPicture = request.url.startsWith(`${ROOT}pictures/`)
  // Pages in a sandboxed frame count as foreign, but need pictures, too.
  if (!isPicture && isForeign(request.headers)) {
    response.statusCode = 403
    response.end()
    return
  }
  let body: Buffer | undefined
  try {
    body = await bodyOf(request)
  } catch {
    // The connection was lost.
    return
  }
  if (!body) {
    response.statusCode = 413
    response.end()
    return
  }
  const answered = await respond(request.method ?? 'GET', request.url, request.headers as never, body).catch(
    (error: unknown) => {
      console.error(error)
      return { status: 500, type: 'text/plain', body: '' }
    },
  )
  // Such as /mall/../x, which isn't below the mall's address.
  if (!answered) return next()
  response.statusCode = answered.status
  response.setHeader('content-type', answered.type)
  response.setHeader('x-content-type-options', 'nosniff')
  if (isPicture) {
    response.setHeader('cache-control', 'max-age=86400')
    // Uploaded files aren't trusted: a page among them can't run scripts or reach the client.
    response.setHeader('content-security-policy', 'sandbox')
  }
  response.end(partOf(answered.body, request.headers.range, response))
}

const sockets = new WebSocketServer({ noServer: true })

/** Connects a phone to the messaging service, when an HTTP server is asked for a WebSocket. */
export function serveSocket(request: IncomingMessage, socket: Duplex, head: Buffer) {
  if (request.url !== `${ROOT}messenger`) return
  if (isForeign(request.headers)) return void socket.destroy()
  sockets.handleUpgrade(request, socket, head, phone => void connectPhone(createWebSocketStream(phone)))
}

/** Players seek in a video by asking for a range of bytes. */
function partOf(body: string | Buffer, range: string | undefined, response: ServerResponse) {
  if (response.statusCode !== 200 || typeof body === 'string') return body
  response.setHeader('accept-ranges', 'bytes')
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  if (!from) return body
  const end = Math.min(Number(to || body.length), body.length - 1)
  const isThere = Number(from) <= end
  response.statusCode = isThere ? 206 : 416
  response.setHeader('content-range', `bytes ${isThere ? `${from}-${end}` : '*'}/${body.length}`)
  return isThere ? body.subarray(Number(from), end + 1) : ''
}
