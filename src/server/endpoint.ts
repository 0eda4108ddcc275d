/** An address of the mall server, with what is asked there and what it answers. */
export interface Entry<Ask, Reply> {
  path: string
  /** Other records are different afterwards: what pages show from before is asked for again. */
  changes?: true
  /** Belongs to a merchant's desk: every request says whose, without the page's doing. */
  atDesk?: true
  /** Never set: it only carries the types. */
  types?: (ask: Ask) => Reply
}

export interface Endpoint<Ask, Reply> extends Entry<Ask, Reply> {
  sentBy?: undefined
}

/**
 * An entry that moves money, points or coupons, places an order or publishes something. When its answer is lost, the mall may
 * have done it: only `useDeal` sends such entries, since it tells the member where to look.
 */
export interface Deal<Ask, Reply> extends Entry<Ask, Reply> {
  sentBy: 'useDeal'
  method: 'POST' | 'GET'
}

export const endpoint = <Ask, Reply>(path: string): Endpoint<Ask, Reply> => ({ path: path.replace(/^\//, '') })

/** An entry after which something is different at the mall. */
export const change = <Ask, Reply = null>(path: string): Endpoint<Ask, Reply> => ({ ...endpoint(path), changes: true })

export const deal = <Ask, Reply>(path: string, method: Deal<Ask, Reply>['method'] = 'POST'): Deal<Ask, Reply> => ({
  ...endpoint(path),
  changes: true,
  sentBy: 'useDeal',
  method,
})

/** Entries that a merchant asks at their own desk. */
export function atDesk<Group extends Record<string, Entry<never, unknown>>>(group: Group): Group {
  for (const entry of Object.values(group)) entry.atDesk = true
  return group
}

/** Codes with which the mall may refuse any request: a login, a phone number or a merchant's login comes first. */
export const LOGIN_NEEDED = -1
export const PHONE_NEEDED = 2
export const DESK_LOGIN_NEEDED = -3

/** A code that is a word, such as "balance": never digits alone, which would arrive as a number. */
export type Word = string & {}

/** A sum as the mall wrote it ("12.00"): count with `Number(amount)`. */
export type Amount = string | number

/** A list that comes page by page; the server counts in one of two ways. */
export interface PageOf<Row> {
  list: Row[]
  page_count?: number
  pagination?: { current_page?: number; page_count?: number; total_count?: number; totalCount?: number }
}
