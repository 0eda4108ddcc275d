/** Lets a video show a stream of whatever kind the mall sends; resolves with what ends it. */
export async function playStream(video: HTMLVideoElement, url: string, fail: () => void): Promise<() => void> {
  const { pathname, protocol } = new URL(url, location.href)
  const isWeb = protocol === 'https:' || protocol === 'http:'
  if (isWeb && pathname.endsWith('.m3u8') && !video.canPlayType('application/vnd.apple.mpegurl')) {
    const { default: Hls } = await import('hls.js/light')
    if (Hls.isSupported()) {
      const hls = new Hls()
      hls.on(Hls.Events.ERROR, (_, { fatal }) => fatal && fail())
      hls.loadSource(url)
      hls.attachMedia(video)
      return () => hls.destroy()
    }
  } else if (isWeb && pathname.endsWith('.flv')) {
    const { default: mpegts } = await import('mpegts.js')
    if (mpegts.isSupported()) {
      const player = mpegts.createPlayer({ type: 'flv', isLive: true, url })
      player.on(mpegts.Events.ERROR, fail)
      player.attachMediaElement(video)
      player.load()
      return () => player.destroy()
    }
  } else if (isWeb) {
    video.src = url
    return () => {
      video.removeAttribute('src')
      // Otherwise it would go on loading.
      video.load()
    }
  }
  fail()
  return () => {}
}
