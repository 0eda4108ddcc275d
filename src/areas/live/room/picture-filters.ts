/** Frames per second. */
const FRAME_RATE = 24
/** The picture is smoothed by a copy laid over it, which is this many times smaller and so lacks fine lines. */
const SHRINK_FACTOR = 8
/** The opacity of that copy. */
const SMOOTHING = 0.6

/** Where the browser can't change the camera's picture, viewers see it as it is. */
export const canFilter = 'captureStream' in HTMLCanvasElement.prototype

export interface Look {
  isSmoothed: boolean
  isMirrored: boolean
  /** 1: the whole picture. */
  zoom: number
}

/**
 * Returns the camera's stream with filters applied; browsers have none of their own. It ends when its video track is
 * stopped.
 */
export function filterPicture(camera: MediaStream, look: Look): MediaStream {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true, srcObject: camera })
  void video.play()
  const [canvas, smallCanvas] = [document.createElement('canvas'), document.createElement('canvas')]
  const [context, smallContext] = [canvas.getContext('2d')!, smallCanvas.getContext('2d')!]
  const filtered = canvas.captureStream(FRAME_RATE)
  const [videoTrack] = filtered.getVideoTracks()
  for (const audioTrack of camera.getAudioTracks()) filtered.addTrack(audioTrack)

  const timer = setInterval(() => {
    if (videoTrack!.readyState === 'ended') {
      // Otherwise the hidden video would play on while the camera is open.
      video.pause()
      return clearInterval(timer)
    }
    const { videoWidth: width, videoHeight: height } = video
    // The camera hasn't sent a picture yet.
    if (!width) return
    if (canvas.width !== width || canvas.height !== height) {
      Object.assign(canvas, { width, height })
      Object.assign(smallCanvas, { width: width / SHRINK_FACTOR, height: height / SHRINK_FACTOR })
    }
    // Scales around the centre.
    const [scaleX, scaleY] = [look.isMirrored ? -look.zoom : look.zoom, look.zoom]
    context.setTransform(scaleX, 0, 0, scaleY, (width * (1 - scaleX)) / 2, (height * (1 - scaleY)) / 2)
    context.globalAlpha = 1
    context.globalCompositeOperation = 'source-over'
    context.drawImage(video, 0, 0)
    if (!look.isSmoothed) return
    smallContext.drawImage(video, 0, 0, smallCanvas.width, smallCanvas.height)
    // "lighten" only replaces pixels that are darker than their surroundings.
    context.globalAlpha = SMOOTHING
    context.globalCompositeOperation = 'lighten'
    context.drawImage(smallCanvas, 0, 0, width, height)
  }, 1000 / FRAME_RATE)
  return filtered
}
