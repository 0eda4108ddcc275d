/** Frames per second. */
const FRAME_RATE = 24
/** The smoothing copy is this many times smaller, which removes fine lines. */
const SHRINK_FACTOR = 8

/** Without this, viewers see the camera's picture as it is. */
export const canFilter = 'captureStream' in HTMLCanvasElement.prototype

export interface Look {
  beauty: boolean
  mirrored: boolean
  /** The zoom factor. */
  size: number
}

/**
 * Returns the camera's stream with filters applied; browsers have none of their own. It ends when its video track is
 * stopped.
 */
export function filterPicture(camera: MediaStream, look: Look): MediaStream {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true, srcObject: camera })
  void video.play()
  const [canvas, small] = [document.createElement('canvas'), document.createElement('canvas')]
  const [pen, smallPen] = [canvas.getContext('2d')!, small.getContext('2d')!]
  const filtered = canvas.captureStream(FRAME_RATE)
  const [picture] = filtered.getVideoTracks()
  for (const sound of camera.getAudioTracks()) filtered.addTrack(sound)

  const timer = setInterval(() => {
    if (picture!.readyState === 'ended') {
      // Otherwise it would go on playing while the camera is open.
      video.pause()
      return clearInterval(timer)
    }
    const { videoWidth: width, videoHeight: height } = video
    if (!width) return
    if (canvas.width !== width || canvas.height !== height) {
      Object.assign(canvas, { width, height })
      Object.assign(small, { width: width / SHRINK_FACTOR, height: height / SHRINK_FACTOR })
    }
    // Scales around the centre.
    const [across, down] = [look.mirrored ? -look.size : look.size, look.size]
    pen.setTransform(across, 0, 0, down, (width * (1 - across)) / 2, (height * (1 - down)) / 2)
    pen.globalAlpha = 1
    pen.globalCompositeOperation = 'source-over'
    pen.drawImage(video, 0, 0)
    if (!look.beauty) return
    smallPen.drawImage(video, 0, 0, small.width, small.height)
    // "lighten" only replaces pixels that are darker than their surroundings.
    pen.globalAlpha = 0.6
    pen.globalCompositeOperation = 'lighten'
    pen.drawImage(small, 0, 0, width, height)
  }, 1000 / FRAME_RATE)
  return filtered
}
