import { randomUUID } from 'node:crypto'
import { type Live, lives } from './lives.ts'

/** Who is filmed sends the picture to an address of their own, which nobody else can guess. */
const keys = new Map<string, string>()
/** Loaded by the first who is. */
let relay: Promise<typeof import('./relay.ts')> | undefined

const nameOf = (live: number, member: number) => `${live}-${member}`

export function streamOf(live: number, member: number) {
  const name = nameOf(live, member)
  if (!keys.has(name)) keys.set(name, randomUUID())
  return { push_url: `/mall/whip/${name}?key=${keys.get(name)}`, pull_url: `/mall/whep/${name}` }
}

/** Answers a description of what somebody sends ("whip") or wants to see ("whep"); undefined when there is nothing to see. */
export async function exchange(path: string, key: string | null, offer: string) {
  const [, way, name = ''] = /^(whip|whep)\/(.+)$/.exec(path) ?? []
  if (!way || (way === 'whip' && keys.get(name) !== key)) return undefined
  const { give, take } = await (relay ??= import('./relay.ts'))
  if (way === 'whep') return give(name, offer)
  const own = lives().find(({ id, by }) => nameOf(id, by) === name)
  // It is there once the live has ended.
  if (own) own.film ||= addressOf(own)
  return take(name, offer, own && (film => keep(own, film)))
}

const films = new Map<string, Buffer>()
const pathOf = ({ id }: Live) => `films/${id}.webm`
const addressOf = (live: Live) => `/mall/${pathOf(live)}`

/** What an anchor has sent is what can be watched later; of several parts the longest. */
function keep(live: Live, film: Buffer) {
  const path = pathOf(live)
  if (live.hidden || film.length < (films.get(path)?.length ?? 0)) return
  films.set(path, film)
  live.film = addressOf(live)
}

export const filmAt = (path: string) => films.get(path)
export const dropFilm = (live: Live) => void films.delete(pathOf(live))

export const endStream = async (live: number, member: number) => (await relay)?.end(nameOf(live, member))
