import { randomUUID } from 'node:crypto'
import { type Live, lives } from './lives.ts'

/** Secrets of the sending addresses, so that nobody else can send to them. */
const keys = new Map<string, string>()
/** Loaded with the first stream, as it is large. */
let mediaServer: Promise<typeof import('./media-server.ts')> | undefined

const nameOf = (live: number, member: number) => `${live}-${member}`

export function streamOf(live: number, member: number) {
  const name = nameOf(live, member)
  if (!keys.has(name)) keys.set(name, randomUUID())
  return { push_url: `/mall/whip/${name}?key=${keys.get(name)}`, pull_url: `/mall/whep/${name}` }
}

/** Answers a session description from a sender ("whip") or a viewer ("whep"); undefined if there is no such stream. */
export async function exchange(path: string, key: string | null, offer: string) {
  const [, protocol, name = ''] = /^(whip|whep)\/(.+)$/.exec(path) ?? []
  if (!protocol || (protocol === 'whip' && keys.get(name) !== key)) return undefined
  const { play, publish } = await (mediaServer ??= import('./media-server.ts'))
  if (protocol === 'whep') return play(name, offer)
  // Undefined for a co-host's stream, which isn't recorded.
  const live = lives().find(({ id, ownerId }) => nameOf(id, ownerId) === name)
  // The recording's address is known in advance; the file follows when the live ends.
  if (live) live.recording ||= addressOf(live)
  return publish(name, offer, live && (recording => keepRecording(live, recording)))
}

const recordings = new Map<string, Buffer>()
const pathOf = ({ id }: Live) => `recordings/${id}.webm`
const addressOf = (live: Live) => `/mall/${pathOf(live)}`

/** Keeps the longest recording of a live that was interrupted. */
function keepRecording(live: Live, recording: Buffer) {
  const path = pathOf(live)
  if (live.hidden || recording.length < (recordings.get(path)?.length ?? 0)) return
  recordings.set(path, recording)
  live.recording = addressOf(live)
}

export const recordingAt = (path: string) => recordings.get(path)
export const dropRecording = (live: Live) => void recordings.delete(pathOf(live))

export const endStream = async (live: number, member: number) => (await mediaServer)?.close(nameOf(live, member))
