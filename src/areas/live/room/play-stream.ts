import { isWeb, onBreak, receiveStream } from './connect-stream'

/** Looks this often whether a live picture still moves. */
const PULSE = 3000
/** So many looks may pass before the first picture. */
const FIRST = 4

/**
 * Lets a video show a stream of whatever kind the mall sends; resolves with what ends it, or with nothing when this
 * browser can't play it. `fail` when it stops by itself.
 */
export async function playStream(video: HTMLVideoElement, url: string, fail: () => void) {
  if (!isWeb(url)) return undefined
  const { pathname } = new URL(url, location.href)
  if (/\bwhep\b/i.test(pathname)) {
    const connection = await receiveStream(url, video)
    onBreak(connection, fail)
    let frames = 0
    let looks = 0
    // Its time runs on while the picture stands still.
    const pulse = setInterval(async () => {
      let now = 0
      // Firefox counts no pictures of a stream at the video itself.
      for (const [, report] of (await connection.getStats()) as unknown as Map<string, RTCInboundRtpStreamStats>)
        if (report.type === 'inbound-rtp' && report.kind === 'video') now = report.framesDecoded ?? 0
      if (now === frames && (frames || ++looks === FIRST)) fail()
      frames = now
    }, PULSE)
    return () => {
      clearInterval(pulse)
      connection.close()
      video.srcObject = null
    }
  }
  if (pathname.endsWith('.m3u8') && !video.canPlayType('application/vnd.apple.mpegurl')) {
    const { default: Hls } = await import('hls.js/light')
    if (Hls.isSupported()) {
      const hls = new Hls()
      hls.on(Hls.Events.ERROR, (_, { fatal }) => fatal && fail())
      hls.loadSource(url)
      hls.attachMedia(video)
      return () => hls.destroy()
    }
  } else if (pathname.endsWith('.flv')) {
    const { default: mpegts } = await import('mpegts.js')
    if (mpegts.isSupported()) {
      const player = mpegts.createPlayer({ type: 'flv', isLive: true, url })
      player.on(mpegts.Events.ERROR, fail)
      player.attachMediaElement(video)
      player.load()
      return () => player.destroy()
    }
  } else {
    video.src = url
    return () => {
      video.removeAttribute('src')
      // Otherwise it would go on loading.
      video.load()
    }
  }
  return undefined
}
