import type { Entry } from '../src/server/endpoint.ts'
import { type Member, memberOf } from './members.ts'

/** Who asks, and how they came. */
export interface Visit {
  /** The member who is logged in; reading it without a login refuses with -1. */
  readonly member: Member
  readonly guest: boolean
  readonly headers: Record<string, string | undefined>
  /** What the member reads when all went well. */
  msg: string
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

/** A subject's memory: made anew for each member who first comes to it. */
export function perMember<Memory>(make: (member: Member) => Memory): (member: Member) => Memory {
  const memories = new Map<number, Memory>()
  return member => {
    if (!memories.has(member.id)) memories.set(member.id, make(member))
    return memories.get(member.id)!
  }
}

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

export async function reply(method: string, path: string, ask: object, headers: Visit['headers']) {
  const run = answers.get(`${method} ${path}`) ?? answers.get(path)
  if (!run) return { code: 404, msg: `没有这个接口: ${path}`, data: null }
  const visit: Visit = {
    get member() {
      return memberOf(headers['x-access-token']) ?? refuse('请先登录', -1)
    },
    get guest() {
      return !memberOf(headers['x-access-token'])
    },
    headers,
    msg: 'ok',
  }
  try {
    const data = (await run(ask as never, visit)) ?? null
    return { code: 0, msg: visit.msg, data }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.message, data: error.data }
    throw error
  }
}
