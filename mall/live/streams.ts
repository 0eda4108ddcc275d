import { randomUUID } from 'node:crypto'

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
  return way === 'whip' ? take(name, offer) : give(name, offer)
}

export const endStream = async (live: number, member: number) => (await relay)?.end(nameOf(live, member))
