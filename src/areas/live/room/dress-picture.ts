/** Pictures a second. */
const RATE = 24
/** A copy that is so much smaller has lost its fine lines. */
const SMALLER = 8

/** Some phones can't: there others see what the camera gives. */
export const canDress = 'captureStream' in HTMLCanvasElement.prototype

export interface Look {
  beauty: boolean
  mirrored: boolean
  /** How many times as large as the camera sees it. */
  size: number
}

/**
 * Draws what a camera sees anew, as whoever is filmed wants to look: browsers have no such switches. It ends with the
 * picture that it returns, beside the camera's own sound.
 */
export function dressPicture(camera: MediaStream, look: Look): MediaStream {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true, srcObject: camera })
  void video.play()
  const [canvas, small] = [document.createElement('canvas'), document.createElement('canvas')]
  const [pen, smallPen] = [canvas.getContext('2d')!, small.getContext('2d')!]
  const dressed = canvas.captureStream(RATE)
  const [picture] = dressed.getVideoTracks()
  for (const sound of camera.getAudioTracks()) dressed.addTrack(sound)

  const timer = setInterval(() => {
    if (picture!.readyState === 'ended') {
      // It would play on as long as the camera is open.
      video.pause()
      return clearInterval(timer)
    }
    const { videoWidth: width, videoHeight: height } = video
    if (!width) return
    if (canvas.width !== width || canvas.height !== height) {
      Object.assign(canvas, { width, height })
      Object.assign(small, { width: width / SMALLER, height: height / SMALLER })
    }
    // The middle stays where it is.
    const [across, down] = [look.mirrored ? -look.size : look.size, look.size]
    pen.setTransform(across, 0, 0, down, (width * (1 - across)) / 2, (height * (1 - down)) / 2)
    pen.globalAlpha = 1
    pen.globalCompositeOperation = 'source-over'
    pen.drawImage(video, 0, 0)
    if (!look.beauty) return
    smallPen.drawImage(video, 0, 0, small.width, small.height)
    // Only what is darker than its surroundings gives way.
    pen.globalAlpha = 0.6
    pen.globalCompositeOperation = 'lighten'
    pen.drawImage(small, 0, 0, width, height)
  }, 1000 / RATE)
  return dressed
}
