// Serves the built client, the hand-written page and the demo mall, over HTTP/2 and compressed, as a real host would.
import { execFileSync } from 'node:child_process'
import { createHash, X509Certificate } from 'node:crypto'
import { existsSync, mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import http2 from 'node:http2'
import { tmpdir } from 'node:os'
import { extname, join, normalize } from 'node:path'
import { brotliCompressSync, constants } from 'node:zlib'
import { createServer } from 'vite'

const types = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
}

const packed = new Map()
const pack = (key, body) => {
  const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }
  if (!packed.has(key)) packed.set(key, brotliCompressSync(body, quality))
  return packed.get(key)
}

/** HTTP/2 needs a certificate. Makes one for this run, and the option that makes Chromium trust it. */
function certificate() {
  const folder = mkdtempSync(join(tmpdir(), 'speed-'))
  const parts = 'req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2 -subj /CN=localhost'
  const name = ['-addext', 'subjectAltName=IP:127.0.0.1', '-keyout', 'key', '-out', 'cert']
  execFileSync('openssl', [...parts.split(' '), ...name], { cwd: folder, stdio: 'ignore' })
  const [key, cert] = ['key', 'cert'].map(file => readFileSync(join(folder, file)))
  rmSync(folder, { recursive: true })
  const print = new X509Certificate(cert).publicKey.export({ type: 'spki', format: 'der' })
  const trust = `--ignore-certificate-errors-spki-list=${createHash('sha256').update(print).digest('base64')}`
  return { key, cert, trust }
}

export async function serve(built) {
  const vite = await createServer({
    server: { middlewareMode: true, hmr: false, ws: false },
    appType: 'custom',
    // Only the mall runs here. The cache of the client's dev server stays as it is.
    optimizeDeps: { noDiscovery: true, include: [] },
    cacheDir: join(built, '.vite'),
    logLevel: 'error',
  })
  const { respond } = await vite.ssrLoadModule('/mall/http.ts')
  const { shopWindow } = await vite.ssrLoadModule('/speed/shop-window.ts')

  async function answer(call, out) {
    const send = (type, body, cache = 'no-store') =>
      out
        .writeHead(200, { 'content-type': type, 'content-encoding': 'br', 'cache-control': cache })
        .end(pack(call.url.startsWith('/mall/api') ? body.toString() : call.url, body))
    const { pathname, searchParams } = new URL(call.url, 'https://speed')
    if (pathname === '/mall/api/index/index')
      return send('application/json', JSON.stringify(shopWindow(searchParams.get('id') === '1000' ? 1000 : 40)))
    if (pathname.startsWith('/mall/')) {
      const body = []
      for await (const piece of call) body.push(piece)
      const answered = await respond(call.method, call.url, call.headers, Buffer.concat(body))
      return send(
        answered.type,
        Buffer.from(answered.body),
        pathname.includes('/pictures/') ? 'max-age=3600' : 'no-store',
      )
    }
    const file = pathname === '/plain/' ? join(import.meta.dirname, 'plain.html') : join(built, normalize(pathname))
    const found = pathname === '/' ? join(built, 'index.html') : file
    if (!existsSync(found) || statSync(found).isDirectory()) return out.writeHead(404).end()
    send(types[extname(found)] ?? 'application/octet-stream', readFileSync(found), 'max-age=3600')
  }

  const { trust, ...keys } = certificate()
  const server = http2.createSecureServer({ ...keys, allowHTTP1: true }, (call, out) =>
    answer(call, out).catch(error => {
      console.error(error)
      out.writeHead(500).end()
    }),
  )
  await new Promise(done => server.listen(0, '127.0.0.1', done))
  return {
    origin: `https://127.0.0.1:${server.address().port}`,
    trust,
    async close() {
      server.close()
      await vite.close()
    },
  }
}
