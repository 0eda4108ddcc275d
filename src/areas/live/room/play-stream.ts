import { canBrowserOpen, onBreak, receiveStream } from './connect-stream'

/** Milliseconds between checks whether the picture still moves. */
const CHECK_INTERVAL = 3000
/** Checks until the first picture must have arrived. */
const FIRST_CHECKS = 4

/**
 * Plays a stream of any kind. Resolves with a function that stops it, or with undefined if this browser can't play it.
 * `fail` runs when the stream breaks off or freezes. What the browser plays by itself reports errors to `video` instead.
 */
export async function playStream(video: HTMLVideoElement, url: string, fail: () => void) {
  if (!canBrowserOpen(url)) return undefined
  const { pathname } = new URL(url, location.href)
  // An address of the WHEP protocol.
  if (/\bwhep\b/i.test(pathname)) {
    const connection = await receiveStream(url, video)
    onBreak(connection, fail)
    let lastFrames = 0
    let checks = 0
    // `currentTime` runs on while the picture is frozen, so frames are counted.
    const timer = setInterval(async () => {
      let frames = 0
      // Firefox doesn't count a stream's frames on the video element.
      for (const [, report] of (await connection.getStats()) as unknown as Map<string, RTCInboundRtpStreamStats>)
        if (report.type === 'inbound-rtp' && report.kind === 'video') frames = report.framesDecoded ?? 0
      if (frames === lastFrames && (lastFrames || ++checks === FIRST_CHECKS)) fail()
      lastFrames = frames
    }, CHECK_INTERVAL)
    return () => {
      clearInterval(timer)
      connection.close()
      video.srcObject = null
    }
  }
  // Safari plays `.m3u8` itself.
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
      // Otherwise the download goes on.
      video.load()
    }
  }
  return undefined
}
