import { DESK_LOGIN_NEEDED, type Entry, LOGIN_NEEDED } from '../src/server/endpoint.ts'
import { type Member, memberOf } from './members.ts'
import { type Merchant, merchantAt } from './merchants.ts'

/** Who asks, and how they came. */
export interface Visit {
  /** The member who is logged in; reading it without a login refuses. */
  readonly member: Member
  /** Whose desk it is; reading it refuses unless the desk's token and the `mch_id` asked with belong together. */
  readonly merchant: Merchant
  readonly guest: boolean
  readonly headers: Record<string, string | undefined>
  /** Aborted when nobody waits for the answer any more. */
  readonly gone: AbortSignal
  /** What the member reads when all went well. */
  msg: string
  /** What stands beside the data instead of in it. */
  beside?: object
}

export class Refusal extends Error {
  readonly code: number
  readonly data: unknown

  constructor(msg: string, code: number, data: unknown) {
    super(msg)
    this.code = code
    this.data = data
  }
}

/** Says no, with the words that the user reads. */
export function refuse(msg: string, code = 1, data: unknown = null): never {
  throw new Refusal(msg, code, data)
}

type Answer = (ask: never, visit: Visit) => unknown

const answers = new Map<string, Answer>()

/**
 * How the demo mall answers one of the client's own entries; both sides share its types. Two entries at one address
 * are told apart by their method.
 */
export function answer<Ask, Reply>(
  to: Entry<Ask, Reply>,
  run: (ask: NoInfer<Ask>, visit: Visit) => NoInfer<Reply> | Promise<NoInfer<Reply>>,
  method?: 'GET' | 'POST',
) {
  answers.set(method ? `${method} ${to.path}` : to.path, run as Answer)
}

/** A subject's memory for each member, or whoever else it concerns: made when they first come to it. */
export function perMember<Memory, Who extends object = Member>(make: (who: Who) => Memory): (who: Who) => Memory {
  const memories = new Map<Who, Memory>()
  return who => {
    if (!memories.has(who)) memories.set(who, make(who))
    return memories.get(who)!
  }
}

/**
 * One list for everybody, the newest first: what two sides see is one record that both find. It begins when somebody
 * first looks; another subject adds its own past with `beginWith`.
 */
export function sharedList<Row>(...past: (() => Row[])[]) {
  let rows: Row[] | undefined
  const all = () => (rows ??= past.flatMap(make => make()))
  return Object.assign(all, { beginWith: (make: () => Row[]) => void past.push(make) })
}

const affairs = { first: [] as (() => void)[], last: [] as (() => void)[] }

/**
 * What time alone brings about for each row. Nothing runs in the background: it is seen to before every answer, and
 * `last` what follows from all the others. What is refused, such as a sum that a seller doesn't have, is tried again the
 * next time.
 */
export function onEveryRequest<Row>(
  rows: () => readonly Row[],
  goOn: (row: Row) => void,
  turn: keyof typeof affairs = 'first',
) {
  affairs[turn].push(() => {
    for (const row of rows().slice())
      try {
        goOn(row)
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
      }
  })
}

/** Brings everything up to date. */
const seeToAffairs = () => [...affairs.first, ...affairs.last].forEach(run => run())

/** One page of rows, counted in both ways that the client reads. */
export function pageOf<Row>(rows: Row[], page: number | string = 1, limit: number | string = 10) {
  const size = Number(limit) || 10
  const page_count = Math.max(1, Math.ceil(rows.length / size))
  const start = (Number(page) - 1) * size
  return {
    list: rows.slice(start, start + size),
    page_count,
    pagination: { current_page: Number(page), page_count, total_count: rows.length },
  }
}

/** The same from a mall that doesn't count: who has read all of it gets an empty page. */
export const pageWithoutCount = <Row>(...of: [rows: Row[], page?: number | string, limit?: number | string]) => ({
  list: pageOf(...of).list,
})

export async function dispatch(
  method: string,
  path: string,
  ask: object,
  headers: Visit['headers'],
  gone = new AbortController().signal,
) {
  const run = answers.get(`${method} ${path}`) ?? answers.get(path)
  if (!run) return { code: 404, msg: `没有这个接口: ${path}`, data: null }
  const visit: Visit = {
    get member() {
      return memberOf(headers['x-access-token']) ?? refuse('请先登录', LOGIN_NEEDED)
    },
    get merchant() {
      const { mch_id } = ask as { mch_id?: unknown }
      return merchantAt(headers['mch-access-token'], mch_id) ?? refuse('登录过期,请重新登录', DESK_LOGIN_NEEDED)
    },
    get guest() {
      return !memberOf(headers['x-access-token'])
    },
    headers,
    gone,
    msg: 'ok',
  }
  try {
    seeToAffairs()
    const data = (await run(ask as never, visit)) ?? null
    return { code: 0, msg: visit.msg, data, ...visit.beside }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.message, data: error.data }
    throw error
  }
}
