/** Milliseconds for each step of connecting. */
const TIMEOUT = 10_000

/** Bits per second. Browsers would send more, which uses up the phone's data. */
const MAX_BITRATE = 1_000_000

/** Browsers can't open `rtmp:` and the like, only web addresses, which may lack the host. */
export const canBrowserOpen = (address: string) => !/^(?!https?:)[a-z][\w+.-]*:/i.test(address)

const waitUntil = (connection: RTCPeerConnection, event: string, isReached: () => boolean) =>
  new Promise<void>((done, fail) => {
    const timer = setTimeout(() => fail(new Error('timeout')), TIMEOUT)
    function check() {
      if (isReached()) done()
      else if (connection.connectionState === 'failed') fail(new Error('connection failed'))
      else return
      clearTimeout(timer)
    }
    connection.addEventListener(event, check)
    check()
  })

/** Exchanges session descriptions with a streaming server; resolves when connected. */
async function connect(address: string, connection: RTCPeerConnection) {
  try {
    await connection.setLocalDescription()
    await waitUntil(connection, 'icegatheringstatechange', () => connection.iceGatheringState === 'complete')
    const reply = await fetch(address, {
      method: 'POST',
      headers: { 'content-type': 'application/sdp' },
      body: connection.localDescription!.sdp,
      signal: AbortSignal.timeout(TIMEOUT),
    })
    if (!reply.ok) throw new Error(`no stream: ${reply.status}`)
    await connection.setRemoteDescription({ type: 'answer', sdp: await reply.text() })
    await waitUntil(connection, 'connectionstatechange', () => connection.connectionState === 'connected')
    return connection
  } catch (error) {
    connection.close()
    throw error
  }
}

/** Runs a function when the connection breaks off. */
export const onBreak = (connection: RTCPeerConnection, run: () => void) =>
  connection.addEventListener('connectionstatechange', () => connection.connectionState !== 'connected' && run())

/** Sends a stream to an address of the WHIP protocol. */
export function sendStream(address: string, stream: MediaStream) {
  const connection = new RTCPeerConnection()
  const sendEncodings = [{ maxBitrate: MAX_BITRATE }]
  for (const track of stream.getTracks())
    connection.addTransceiver(track, { direction: 'sendonly', streams: [stream], sendEncodings })
  return connect(address, connection)
}

/** Shows the stream from an address of the WHEP protocol. */
export function receiveStream(address: string, video: HTMLVideoElement) {
  const connection = new RTCPeerConnection()
  const stream = new MediaStream()
  for (const kind of ['video', 'audio']) connection.addTransceiver(kind, { direction: 'recvonly' })
  connection.addEventListener('track', ({ track }) => stream.addTrack(track))
  video.srcObject = stream
  return connect(address, connection)
}
