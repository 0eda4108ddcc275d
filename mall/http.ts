import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { basename, join } from 'node:path'
import { dispatch } from './answer.ts'
import { exchange, filmAt } from './live/streams.ts'
import { drawPicture } from './pictures.ts'
import { serviceDesk } from './service-desk.ts'

// All times are written by the clock of the mall's town.
process.env.TZ = 'Asia/Shanghai'

// Each subject answers for itself. The relay of live pictures comes with the first of them.
import.meta.glob(['./**/*.ts', '!./http.ts', '!./live/relay.ts'], { eager: true })

const ROOT = '/mall/'
/** More than a phone sends, in bytes: without an end, one request would fill the memory. */
const LONGEST = { form: 12_000_000, other: 200_000 }
/** Uploads beyond this sum push out the oldest. */
const KEPT_BYTES = 100_000_000

const ALIKE: Record<string, string> = {
  'subImg/hot.png': 'hot-sale.png',
  'plugins/fundraising/assets/img/banner.png': 'help-banner.png',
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

/** Fields of a query are texts; whole numbers are numbers again. */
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
    // The client asks for some by names that are fixed, "pay/balance.png"; not all of them differ by their last part.
    const known = ALIKE[name] ?? basename(name)
    const file = join(import.meta.dirname, 'pictures', known.replace(/(png|jpg)$/, 'webp'))
    return { status: 200, type: name.endsWith('mp4') ? 'video/mp4' : 'image/webp', body: await readFile(file) }
  } catch {
    return { status: 200, type: 'image/svg+xml', body: drawPicture(name) }
  }
}

/** Keeps the one file of a multipart body. */
async function keepUpload(headers: Record<string, string | undefined>, body: Buffer): Promise<Answered> {
  const form = await new Response(new Uint8Array(body), {
    headers: { 'content-type': headers['content-type'] ?? '' },
  }).formData()
  const file = [...form.values()].find(value => typeof value !== 'string')
  if (!file || file.size > 10_000_000) return json({ code: 1, msg: '上传失败', data: null })
  const id = ++uploaded
  const name = `upload-${id}`
  // Anything else, such as a script, would count as a file of the client's own server.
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
      // The first frame of a film is more than this mall can draw.
      thumb_url: `${ROOT}pictures/${file.type.startsWith('video/') ? '视频封面.svg' : name}`,
    },
  })
}

/** Answers one request; undefined when it is not for the mall. */
export async function respond(
  method: string,
  address: string,
  headers: Record<string, string | undefined>,
  body: Buffer,
  gone?: AbortSignal,
): Promise<Answered | undefined> {
  const { pathname, searchParams } = new URL(address, 'http://mall')
  if (!pathname.startsWith(ROOT)) return undefined
  const path = decodeURIComponent(pathname.slice(ROOT.length))
  if (path.startsWith('pictures/')) return showPicture(path.slice('pictures/'.length))
  const film = filmAt(path)
  if (film) return { status: 200, type: 'video/webm', body: film }
  if (path === 'service-desk') return { status: 200, type: 'text/html; charset=utf-8', body: serviceDesk }
  if (headers['content-type'] === 'application/sdp') {
    const described = await exchange(path, searchParams.get('key'), body.toString())
    return { status: described ? 201 : 404, type: 'application/sdp', body: described ?? '' }
  }
  if (headers['content-type']?.startsWith('multipart')) return keepUpload(headers, body)
  const ask = method === 'POST' ? ((parsed(body.toString()) as object) ?? {}) : readQuery(searchParams)
  return json(await dispatch(method, path, ask, headers, gone))
}

/** What was sent; nothing when it is too long, which is read to its end all the same: so the phone hears the answer. */
async function bodyOf(call: IncomingMessage) {
  const longest = call.headers['content-type']?.startsWith('multipart') ? LONGEST.form : LONGEST.other
  const pieces: Buffer[] = []
  let length = 0
  for await (const piece of call as AsyncIterable<Buffer>) {
    length += piece.length
    if (length > longest) pieces.length = 0
    else pieces.push(piece)
  }
  return length > longest ? undefined : Buffer.concat(pieces)
}

const THIS_MACHINE = /^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/
/** Any page of the web can send something here, though it can't read the answer. What it shows as a picture names no origin. */
const isForeign = ({ origin, host, 'sec-fetch-site': site }: IncomingMessage['headers']) =>
  origin === undefined ? site === 'cross-site' : !origin.endsWith(`//${host}`) && !THIS_MACHINE.test(origin)

/** Stands in a server's row of handlers. */
export async function serve(call: IncomingMessage, out: ServerResponse, next: () => void) {
  if (!call.url?.startsWith(ROOT)) return next()
  const isPicture = call.url.startsWith(`${ROOT}pictures/`)
  // Pages that the client shows in a frame count as foreign, and have pictures, too.
  if (!isPicture && isForeign(call.headers)) {
    out.statusCode = 403
    out.end()
    return
  }
  const gone = new AbortController()
  out.once('close', () => gone.abort())
  let body: Buffer | undefined
  try {
    body = await bodyOf(call)
  } catch {
    // The phone has lost its network.
    return
  }
  if (!body) {
    out.statusCode = 413
    out.end()
    return
  }
  const answered = await respond(call.method ?? 'GET', call.url, call.headers as never, body, gone.signal).catch(
    (error: unknown) => {
      console.error(error)
      return { status: 500, type: 'text/plain', body: '' }
    },
  )
  // Such as /mall/../x, which leads out of the mall.
  if (!answered) return next()
  out.statusCode = answered.status
  out.setHeader('content-type', answered.type)
  out.setHeader('x-content-type-options', 'nosniff')
  if (isPicture) {
    out.setHeader('cache-control', 'max-age=86400')
    // Uploaded files are strangers' files: one that is a page runs nothing and reaches nothing.
    out.setHeader('content-security-policy', 'sandbox')
  }
  out.end(partOf(answered.body, call.headers.range, out))
}

/** A film is jumped in by asking for its bytes from there on. */
function partOf(body: string | Buffer, range: string | undefined, out: ServerResponse) {
  if (out.statusCode !== 200 || typeof body === 'string') return body
  out.setHeader('accept-ranges', 'bytes')
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  if (!from) return body
  const end = Math.min(Number(to || body.length), body.length - 1)
  const isThere = Number(from) <= end
  out.statusCode = isThere ? 206 : 416
  out.setHeader('content-range', `bytes ${isThere ? `${from}-${end}` : '*'}/${body.length}`)
  return isThere ? body.subarray(Number(from), end + 1) : ''
}
