import { setTimeout } from 'node:timers/promises'
import { MediaStreamTrack, RTCPeerConnection } from 'werift'
import { Event, MediaRecorder, type WebmOutput } from 'werift/nonstandard'

/** A stream from one sender to all its viewers. */
interface Stream {
  from: RTCPeerConnection
  to: Set<RTCPeerConnection>
}
const streams = new Map<string, Stream>()

/**
 * Also reachable without a network. The named server doesn't exist: without one, a public server would be asked for this
 * machine's address.
 */
const connect = () =>
  new RTCPeerConnection({
    iceServers: [{ urls: 'stun:none.invalid' }],
    iceAdditionalHostAddresses: ['127.0.0.1'],
  })

async function answerTo(connection: RTCPeerConnection, offer: string) {
  await connection.setRemoteDescription({ type: 'offer', sdp: offer })
  await connection.setLocalDescription(await connection.createAnswer())
  return connection.localDescription!.sdp
}

/** Runs once when a connection has ended, on either side. */
const onEnd = (connection: RTCPeerConnection, run: () => void) =>
  connection.connectionStateChange.subscribe(state => ['closed', 'failed', 'disconnected'].includes(state) && run())

/** Recordings are kept in memory, so only the beginning of a long live is recorded. */
const LONGEST_RECORDING = 3 * 60_000
/** Bytes before the duration in a WebM file. It is written at the end, when it is known. */
const DURATION_OFFSET = 83

/** Records the tracks until the returned function is called. */
export function record(tracks: MediaStreamTrack[], keepRecording: (recording: Buffer) => void) {
  const stream = new Event<[WebmOutput]>()
  const parts: Buffer[] = []
  /** The recording has to begin with a video frame: sound that comes earlier waits for the first one. */
  let waiting: (() => void)[] | undefined = tracks.some(({ kind }) => kind === 'video') ? [] : undefined

  /** Copies a track, so that an error of the recorder doesn't affect the viewers. */
  function copyOf({ kind, codec, onReceiveRtp, onReceiveRtcp }: MediaStreamTrack) {
    const copy = new MediaStreamTrack({ kind, codec })
    const passOn = (run: () => void) => {
      try {
        run()
      } catch (error) {
        console.error(error)
      }
    }
    onReceiveRtp.subscribe(packet => {
      const pass = () => passOn(() => copy.onReceiveRtp.execute(packet))
      if (waiting && kind === 'audio') waiting.push(pass)
      else pass()
    })
    onReceiveRtcp.subscribe(packet => passOn(() => copy.onReceiveRtcp.execute(packet)))
    return copy
  }

  stream.subscribe(({ saveToFile, kind, eol }) => {
    if (saveToFile) parts.push(saveToFile)
    if (kind === 'block' && waiting) {
      const sound = waiting
      waiting = undefined
      for (const pass of sound) pass()
    }
    if (!eol) return
    const recording = Buffer.concat(parts.splice(0))
    recording.set(eol.durationElement, DURATION_OFFSET)
    keepRecording(recording)
  })
  let recorder: MediaRecorder | undefined = new MediaRecorder({
    tracks: tracks.map(copyOf),
    stream,
    disableLipSync: true,
  })
  function stop() {
    // Fails if nothing has arrived, or nothing that can be recorded.
    recorder?.stop().catch(() => {})
    recorder = undefined
    waiting = undefined
  }
  void setTimeout(LONGEST_RECORDING, undefined, { ref: false }).then(stop)
  return stop
}

/** Accepts a stream. After a page reload the new one replaces the old. `keepRecording` gets the recording at the end. */
export async function publish(name: string, offer: string, keepRecording?: (recording: Buffer) => void) {
  close(name)
  const from = connect()
  const stream = { from, to: new Set<RTCPeerConnection>() }
  streams.set(name, stream)
  onEnd(from, () => streams.get(name) === stream && close(name))
  if (keepRecording)
    from.connectionStateChange.subscribe(state => {
      const tracks = from.getTransceivers().flatMap(({ receiver }) => receiver.tracks)
      if (state === 'connected') onEnd(from, record(tracks, keepRecording))
    })
  return answerTo(from, offer)
}

/** The viewers' connections close, so their phones reconnect. */
export function close(name: string) {
  const stream = streams.get(name)
  streams.delete(name)
  for (const connection of stream ? [stream.from, ...stream.to] : []) void connection.close()
}

/** Waits up to eight seconds for a stream that is about to start. */
async function waitForStream(name: string) {
  for (let tries = 0; tries < 80; tries++) {
    const stream = streams.get(name)
    if (stream?.from.connectionState === 'connected') return stream
    await setTimeout(100)
  }
  return undefined
}

/** Sends a stream to another viewer; undefined if there is none. */
export async function play(name: string, offer: string) {
  const stream = await waitForStream(name)
  if (!stream) return undefined
  const to = connect()
  stream.to.add(to)
  onEnd(to, () => stream.to.delete(to) && void to.close())
  for (const { receiver, kind } of stream.from.getTransceivers()) {
    const track: MediaStreamTrack | undefined = receiver.tracks[0]
    if (!track) continue
    const { sender } = to.addTransceiver(kind, { direction: 'sendonly' })
    // `sendRtp` changes the packet, so each viewer gets a copy.
    const { unSubscribe } = track.onReceiveRtp.subscribe(packet => void sender.sendRtp(packet.clone()))
    onEnd(to, unSubscribe)
    /** Asks the sender for a whole picture, which the ones after it build on. */
    const askWholePicture = () => kind === 'video' && track.ssrc && void receiver.sendRtcpPLI(track.ssrc)
    sender.onReady.subscribe(askWholePicture)
    sender.onPictureLossIndication.subscribe(askWholePicture)
  }
  return answerTo(to, offer)
}
