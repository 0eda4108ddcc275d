import { DESK_LOGIN_NEEDED, type Entry, LOGIN_NEEDED, otherWay } from '../src/server/endpoint.ts'
import { type Member, memberOf } from './members.ts'
import { type Merchant, merchantAt } from './merchants.ts'

/** A request, as handlers see it. */
export interface Visit {
  /** The member who is logged in. Reading it without a login refuses with `LOGIN_NEEDED`. */
  readonly member: Member
  /**
   * The merchant who is logged in. Reading it refuses with `DESK_LOGIN_NEEDED` unless the desk's token belongs to the
   * `mch_id` of the request.
   */
  readonly merchant: Merchant
  readonly guest: boolean
  readonly headers: Record<string, string | undefined>
  /** The reply's `msg`. */
  msg: string
  /** Further fields of the reply, next to `data`. */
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

/** Ends the request with a refusal; `msg` is shown to the user. */
export function refuse(msg: string, code = 1, data: unknown = null): never {
  throw new Refusal(msg, code, data)
}

type Answer = (ask: never, visit: Visit) => unknown

const answers = new Map<string, Answer>()
/** Any request, also one that no client sends. */
type Address = { method: string; path: string }
const nameOf = ({ method, path }: Address) => `${method} ${path}`

/**
 * Registers the handler of an entry. Client and demo mall share the entry's types. Two entries at one address are told
 * apart by their method.
 */
export function answer<Ask, Reply>(
  to: Entry<Ask, Reply>,
  run: (ask: NoInfer<Ask>, visit: Visit) => NoInfer<Reply> | Promise<NoInfer<Reply>>,
) {
  answers.set(nameOf(to), run as Answer)
  if (to.takesBoth) answers.set(nameOf(otherWay({ ...to, takesBoth: true })), run as Answer)
}

/** Data kept for each member, or for another kind of owner. `make` creates it at the first access. */
export function perMember<Memory, Who extends object = Member>(make: (who: Who) => Memory): (who: Who) => Memory {
  const memories = new Map<Who, Memory>()
  return who => {
    if (!memories.has(who)) memories.set(who, make(who))
    return memories.get(who)!
  }
}

/**
 * A list shared by all members, newest first, so that both sides of a deal see the same record. It is created at the
 * first access; `beginWith` adds older rows.
 */
export function sharedList<Row>(...past: (() => Row[])[]) {
  let rows: Row[] | undefined
  const all = () => (rows ??= past.flatMap(make => make()))
  return Object.assign(all, { beginWith: (make: () => Row[]) => void past.push(make) })
}

const routines = { first: [] as (() => void)[], last: [] as (() => void)[] }

/**
 * Updates rows as time passes, such as orders that expire. Runs before each request is answered, since nothing runs in
 * the background; `last` runs after all the others. A refusal, such as a seller without enough money, is tried again
 * with the next request.
 */
export function onEveryRequest<Row>(
  rows: () => readonly Row[],
  update: (row: Row) => void,
  turn: keyof typeof routines = 'first',
) {
  routines[turn].push(() => {
    for (const row of rows().slice())
      try {
        update(row)
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
      }
  })
}

const runRoutines = () => [...routines.first, ...routines.last].forEach(run => run())

/** A page of rows with both kinds of counts that the client reads. */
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

/** A page of rows without counts: the client stops at an empty page. */
export const pageWithoutCount = <Row>(...of: [rows: Row[], page?: number | string, limit?: number | string]) => ({
  list: pageOf(...of).list,
})

export async function dispatch(to: Address, ask: object, headers: Visit['headers']) {
  const run = answers.get(nameOf(to))
  if (!run) return { code: 404, msg: `没有这个接口: ${nameOf(to)}`, data: null }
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
    msg: 'ok',
  }
  try {
    runRoutines()
    const data = (await run(ask as never, visit)) ?? null
    return { code: 0, msg: visit.msg, data, ...visit.beside }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.message, data: error.data }
    throw error
  }
}
