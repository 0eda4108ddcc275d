// Makes the files of the demo mall's school: a video lesson of one minute with music, banners, a box of courses and the
// covers of the courses 9 to 13.
// Needs ffmpeg: node scripts/school-pictures.mjs
import { execFileSync } from 'node:child_process'
import { copyFileSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'

const PICTURES = join(import.meta.dirname, '../mall/pictures')
const folder = mkdtempSync(join(tmpdir(), 'lesson-'))

const slides = [
  ['Orvane 学堂', '每天一分钟，学一个好方法', '#ff7a45', '#e5483b'],
  ['一', '先想清楚：这条视频给谁看', '#2fa57c', '#147a5c'],
  ['二', '把最有用的一句话放在开头', '#4a7df0', '#2b55c9'],
  ['三', '靠近窗户拍，光线最柔和', '#e0a030', '#c67a14'],
  ['四', '剪掉停顿，只留下重点', '#7a63ea', '#5138bd'],
  ['练习', '今天就拍十五秒，发给朋友看看', '#e0608c', '#b8376a'],
]

const ground = (from, to) => `margin:0;color:#fff;font-family:'Noto Sans CJK SC';background:
  radial-gradient(circle at 88% 80%, #fff2 0 26%, #0000 26.2%), linear-gradient(135deg, ${from}, ${to})`

const browser = await chromium.launch({ executablePath: findChromium() })
async function draw(html, width, height, file) {
  const page = await browser.newPage({ viewport: { width, height } })
  await page.setContent(html)
  await page.screenshot({ path: join(folder, file) })
  await page.close()
}
for (const [at, [title, text, from, to]] of slides.entries())
  await draw(
    `<body style="${ground(from, to)}"><h1 style="margin:96px 56px 16px;font-size:72px">${title}</h1>
     <p style="margin:0 56px;font-size:32px">${text}</p>
     <p style="position:fixed;left:56px;bottom:28px;font-size:18px;opacity:.8">${at + 1} / ${slides.length}</p>`,
    640,
    360,
    `slide-${at}.png`,
  )
await draw(
  `<body style="${ground('#4aa6a0', '#1f6f86')}"><h1 style="margin:64px 48px 12px;font-size:52px">路上也能学</h1>
   <p style="margin:0 48px;font-size:26px">三十讲客服课，戴上耳机就开始</p>`,
  700,
  280,
  'banner.png',
)
await draw(
  `<body style="${ground('#f59a3c', '#d9482b')}"><h1 style="margin:64px 48px 12px;font-size:52px">任选三门，一口价</h1>
   <p style="margin:0 48px;font-size:26px">学习手册寄到家，三门课程 ¥199</p>`,
  700,
  280,
  'banner-box.png',
)
await draw(
  `<body style="margin:0;height:480px;display:grid;place-content:center;background:#fdf1e3;font-family:'Noto Sans CJK SC'">
   <div style="width:250px;height:300px;padding:32px 28px;box-sizing:border-box;border-radius:10px;color:#fff;background:
     linear-gradient(90deg,#0003 0 14px,#0000 14px),linear-gradient(135deg,#f59a3c,#d9482b);box-shadow:14px 18px 30px #7a3b1655">
   <b style="font-size:44px">学堂<br>课程盒</b><p style="font-size:22px">任选三门课程<br>附学习手册</p></div>`,
  480,
  480,
  'course-box.png',
)
const covers = [
  ['直播开播', '灯光、设备与节奏', '#e0608c', '#b8376a', 'M3 7h12v10H3zM15 11l6-3.5v9L15 13z'],
  ['私域成交', '加好友到复购', '#4a7df0', '#2b55c9', 'M12 20 4 12a5 5 0 0 1 8-6 5 5 0 0 1 8 6z'],
  ['门店陈列', '多停留三十秒', '#2fa57c', '#147a5c', 'M3 10 5 4h14l2 6zM5 11h14v9h-5v-5h-4v5H5z'],
  ['经营复盘', '一张表看清得失', '#7a63ea', '#5138bd', 'M4 13h4v7H4zM10 9h4v11h-4zM16 4h4v16h-4z'],
  ['新店开张', '十个提醒', '#ff7a45', '#e5483b', 'M5 3h14v18l-7-4-7 4z'],
].map((cover, at) => ({ cover, file: `course-${at + 9}` }))
for (const {
  cover: [title, text, from, to, icon],
  file,
} of covers)
  await draw(
    `<body style="${ground(from, to)}"><h1 style="margin:74px 38px 4px;font-size:52px">${title}</h1>
     <p style="margin:0 38px;font-size:28px">${text}</p>
     <p style="position:fixed;left:38px;bottom:20px;font-size:20px;opacity:.8">Orvane 学堂</p>
     <svg viewBox="0 0 24 24" fill="#fff" style="position:fixed;right:32px;bottom:52px;width:112px"><path d="${icon}"/></svg>`,
    480,
    360,
    `${file}.png`,
  )
await browser.close()

// A tune in C over four chords, one note every half second.
const RATE = 22_050
const chords = [
  [60, 64, 67],
  [57, 60, 64],
  [53, 57, 60],
  [55, 59, 62],
]
const tune = [72, 76, 79, 76, 72, 76, 81, 79, 77, 81, 84, 81, 79, 83, 86, 83]
const tone = (key, time) => Math.sin(2 * Math.PI * 440 * 2 ** ((key - 69) / 12) * time)
const sound = Buffer.alloc(RATE * 60 * 2)
for (let at = 0; at < RATE * 60; at++) {
  const time = at / RATE
  const beat = time % 0.5
  const chord = chords[Math.floor(time / 2) % 4].reduce((sum, key) => sum + tone(key - 12, time), 0)
  const edges = Math.min(1, time / 2, (60 - time) / 2)
  const swell = Math.min(1, (time % 2) / 0.1, (2 - (time % 2)) / 0.1)
  const note = tone(tune[Math.floor(time * 2) % 16], time) * Math.exp(-beat * 5) * Math.min(1, beat / 0.01)
  sound.writeInt16LE(Math.round(edges * (chord * swell * 0.05 + note * 0.2) * 32_767), at * 2)
}
writeFileSync(join(folder, 'tune.raw'), sound)

const ffmpeg = options => execFileSync('ffmpeg', `-y -loglevel error ${options}`.split(' '), { cwd: folder })
ffmpeg(
  `-framerate 1/10 -i slide-%d.png -f s16le -ar ${RATE} -ac 1 -i tune.raw -r 10 -c:v libx264 -pix_fmt yuv420p ` +
    '-crf 26 -g 20 -c:a aac -b:a 64k -t 60 -movflags +faststart lesson.mp4',
)
ffmpeg('-i banner.png -quality 88 banner-listen.webp')
ffmpeg('-i banner-box.png -quality 88 banner-box.webp')
ffmpeg('-i course-box.png -quality 88 course-box.webp')
for (const { file } of covers) ffmpeg(`-i ${file}.png -quality 88 ${file}.webp`)
const pictures = ['banner-listen', 'banner-box', 'course-box', ...covers.map(({ file }) => file)]
for (const file of ['lesson.mp4', ...pictures.map(name => `${name}.webp`)])
  copyFileSync(join(folder, file), join(PICTURES, file))
rmSync(folder, { recursive: true })
