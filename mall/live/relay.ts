import { setTimeout } from 'node:timers/promises'
import { MediaStreamTrack, RTCPeerConnection } from 'werift'
import { Event, MediaRecorder, type WebmOutput } from 'werift/nonstandard'

/** One picture with its sound on its way from whoever is filmed to everybody who watches. */
interface Stream {
  from: RTCPeerConnection
  to: Set<RTCPeerConnection>
}
const streams = new Map<string, Stream>()

async function answerTo(connection: RTCPeerConnection, offer: string) {
  await connection.setRemoteDescription({ type: 'offer', sdp: offer })
  await connection.setLocalDescription(await connection.createAnswer())
  return connection.localDescription!.sdp
}

/** Runs once when a connection has ended, whoever ended it. */
const onEnd = (connection: RTCPeerConnection, run: () => void) =>
  connection.connectionStateChange.subscribe(state => ['closed', 'failed', 'disconnected'].includes(state) && run())

/** Of a long live the mall keeps the beginning: its films stand in the memory. */
const LONGEST_FILM = 3 * 60_000
/** Where a film says how long it is, which is known at its end. */
const LENGTH_AT = 83

/** Films what comes in, until it is stopped. */
export function record(tracks: MediaStreamTrack[], keep: (film: Buffer) => void) {
  const stream = new Event<[WebmOutput]>()
  const parts: Buffer[] = []
  /** A film begins with a picture: one that was older than the film would spoil it. Its sound waits until then. */
  let waiting: (() => void)[] | undefined = tracks.some(({ kind }) => kind === 'video') ? [] : undefined

  /** A track that carries what the first does. Whoever can't read that has no part in what becomes of the first. */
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
    const film = Buffer.concat(parts.splice(0))
    film.set(eol.durationElement, LENGTH_AT)
    keep(film)
  })
  let recorder: MediaRecorder | undefined = new MediaRecorder({
    tracks: tracks.map(copyOf),
    stream,
    disableLipSync: true,
  })
  function stop() {
    // Nothing has come in, or it was nothing that can be filmed.
    recorder?.stop().catch(() => {})
    recorder = undefined
    waiting = undefined
  }
  void setTimeout(LONGEST_FILM, undefined, { ref: false }).then(stop)
  return stop
}

/**
 * Takes a picture in. One that comes again, such as after a reload, takes the place of the last. `keep` gets the film of
 * it, once it has ended.
 */
export async function take(name: string, offer: string, keep?: (film: Buffer) => void) {
  end(name)
  const from = new RTCPeerConnection()
  const stream = { from, to: new Set<RTCPeerConnection>() }
  streams.set(name, stream)
  onEnd(from, () => streams.get(name) === stream && end(name))
  if (keep)
    from.connectionStateChange.subscribe(state => {
      const tracks = from.getTransceivers().flatMap(({ receiver }) => receiver.tracks)
      if (state === 'connected') onEnd(from, record(tracks, keep))
    })
  return answerTo(from, offer)
}

/** Those who watch notice at once, and ask again. */
export function end(name: string) {
  const stream = streams.get(name)
  streams.delete(name)
  for (const connection of stream ? [stream.from, ...stream.to] : []) void connection.close()
}

/** Whoever is just about to be filmed is waited for. */
async function find(name: string) {
  for (let looks = 0; looks < 80; looks++) {
    const stream = streams.get(name)
    if (stream?.from.connectionState === 'connected') return stream
    await setTimeout(100)
  }
  return undefined
}

/** Gives a picture to one more who watches; undefined when there is none. */
export async function give(name: string, offer: string) {
  const stream = await find(name)
  if (!stream) return undefined
  const to = new RTCPeerConnection()
  stream.to.add(to)
  onEnd(to, () => stream.to.delete(to) && void to.close())
  for (const { receiver, kind } of stream.from.getTransceivers()) {
    const track: MediaStreamTrack | undefined = receiver.tracks[0]
    if (!track) continue
    const { sender } = to.addTransceiver(kind, { direction: 'sendonly' })
    // Each copy is changed on its way.
    const { unSubscribe } = track.onReceiveRtp.subscribe(packet => void sender.sendRtp(packet.clone()))
    onEnd(to, unSubscribe)
    const wholePicture = () => kind === 'video' && track.ssrc && void receiver.sendRtcpPLI(track.ssrc)
    sender.onReady.subscribe(wholePicture)
    sender.onPictureLossIndication.subscribe(wholePicture)
  }
  return answerTo(to, offer)
}
