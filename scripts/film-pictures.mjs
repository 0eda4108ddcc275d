// Makes the demo mall's videos from its own pictures, for short videos and lives.
// Needs ffmpeg: node scripts/film-pictures.mjs
import { execFileSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'

const PICTURES = join(import.meta.dirname, '../mall/pictures')
const RATE = 20
const SECONDS = 8

const films = {
  clothes: ['goods-04', 'goods-02', 'goods-11', 'goods-17'],
  kitchen: ['goods-53', 'fresh-pour', 'fresh-latte', 'fresh-stew'],
  home: ['goods-54', 'goods-45', 'goods-43', 'goods-55'],
  outside: ['goods-19', 'goods-50', 'goods-22', 'goods-20'],
}

const address = name => `data:image/webp;base64,${readFileSync(join(PICTURES, `${name}.webp`)).toString('base64')}`

/** Shows the pictures one after another. Each one grows slowly, on a background of its own colours. */
const scene = names => `<!doctype html>
  <style>
    body { margin: 0; overflow: hidden; background: #eee }
    section { position: absolute; inset: 0; opacity: 0 }
    img { position: absolute; object-fit: cover }
    i { position: absolute; inset: 0; background: var(--picture) 0 0 / 4000% 4000% }
    i + i { background-position: 0 100%; mask: linear-gradient(#0000 30%, #000 75%) }
    .thing { top: 170px; left: -30px; width: 600px; height: 600px; mask: radial-gradient(closest-side, #000 80%, #0000) }
  </style>
  ${names.map(name => `<section style="--picture: url(${address(name)})"><i></i><i></i><img class="thing" src="${address(name)}"></section>`).join('')}
  <script>
    const scenes = [...document.querySelectorAll('section')]
    // The last one fades into the first, so that the video can loop.
    function show(part) {
      for (const [at, one] of scenes.entries()) {
        const own = (part * scenes.length - at + scenes.length) % scenes.length
        const since = own > scenes.length - 0.25 ? own - scenes.length : own
        const isSeen = since < 1.05
        one.style.opacity = isSeen ? Math.min(1, (since + 0.25) / 0.25) : 0
        one.style.zIndex = since < 0 ? 2 : 1
        const turn = at % 2 ? 1 : -1
        one.lastChild.style.transform =
          'translate(' + turn * (since - 0.5) * 26 + 'px,' + (0.5 - since) * 18 + 'px) scale(' + (1 + since * 0.14) + ')'
      }
    }
  </script>`

const browser = await chromium.launch({ executablePath: findChromium() })
for (const [name, pictures] of Object.entries(films)) {
  const folder = mkdtempSync(join(tmpdir(), 'film-'))
  const page = await browser.newPage({ viewport: { width: 540, height: 960 } })
  await page.setContent(scene(pictures))
  for (const at of pictures.keys()) {
    // The cover of a video that begins with this scene.
    await page.evaluate(part => globalThis.show(part), (at + 0.1) / pictures.length)
    await page.screenshot({ path: join(folder, 'cover.png') })
    execFileSync(
      'ffmpeg',
      `-y -loglevel error -i ${folder}/cover.png -quality 80 ${PICTURES}/film-${name}-${at}.webp`.split(' '),
    )
  }
  for (let frame = 0; frame < RATE * SECONDS; frame++) {
    await page.evaluate(part => globalThis.show(part), frame / (RATE * SECONDS))
    await page.screenshot({ path: join(folder, `${frame}.jpg`), type: 'jpeg', quality: 95 })
  }
  await page.close()
  const options =
    `-y -loglevel error -framerate ${RATE} -i ${folder}/%d.jpg -c:v libx264 -preset slow -crf 27 -pix_fmt yuv420p ` +
    `-movflags +faststart ${PICTURES}/film-${name}.mp4`
  execFileSync('ffmpeg', options.split(' '))
  rmSync(folder, { recursive: true })
}
await browser.close()
