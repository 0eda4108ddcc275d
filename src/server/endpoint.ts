/** Without `MALL_API_ROOT` the client belongs to the demo mall, which runs at /mall of the same server. */
export const isDemoMall = !import.meta.env.MALL_API_ROOT

type Method = 'GET' | 'POST'

/** An address of the mall server, with the types of its request and its answer. */
export interface Entry<Ask, Reply> {
  path: string
  /** The mall may refuse the other one. */
  method: Method
  /** It takes both: see `otherWay`. */
  takesBoth?: true
  /** The request changes records at the mall, so pages reload theirs. */
  changes?: true
  /** Belongs to a merchant's desk. The request layer adds the desk's login. */
  atDesk?: true
  /** Never set. It only carries the types. */
  types?: (ask: Ask) => Reply
}

export interface Endpoint<Ask, Reply> extends Entry<Ask, Reply> {
  isDeal?: undefined
}

/**
 * An entry that moves money, points or coupons, places an order or publishes something. If its answer is lost, the mall
 * may have done it all the same. Only `useDeal` sends such entries, since it shows the member where to look.
 */
export interface Deal<Ask, Reply> extends Entry<Ask, Reply> {
  isDeal: true
}

const entry = (path: string, method: Method) => ({ path: path.replace(/^\//, ''), method })

/** An entry that only reads. */
export const endpoint = <Ask, Reply>(path: string): Endpoint<Ask, Reply> => entry(path, 'GET')

/** The same by POST. */
export const posted = <Ask, Reply>(path: string): Endpoint<Ask, Reply> => entry(path, 'POST')

/** Marks an entry that some pages ask by GET and others by POST. */
export const bothWays = <To extends Entry<never, unknown>>(entry: To): To & { takesBoth: true } => ({
  ...entry,
  takesBoth: true,
})

/** The same entry by its second method. */
export const otherWay = <To extends Entry<never, unknown> & { takesBoth: true }>(entry: To): To => ({
  ...entry,
  method: entry.method === 'GET' ? 'POST' : 'GET',
})

/** An entry that changes records at the mall. */
export const change = <Ask, Reply = null>(path: string, method: Method = 'POST'): Endpoint<Ask, Reply> => ({
  ...entry(path, method),
  changes: true,
})

export const deal = <Ask, Reply>(path: string, method: Method = 'POST'): Deal<Ask, Reply> => ({
  ...entry(path, method),
  changes: true,
  isDeal: true,
})

/** Marks the entries of the merchants' desk. */
export function atDesk<Group extends Record<string, Entry<never, unknown>>>(group: Group): Group {
  for (const entry of Object.values(group)) entry.atDesk = true
  return group
}

/** Refusal codes of any request: the member's login, a phone number or the desk's login is missing. */
export const LOGIN_NEEDED = -1
export const PHONE_NEEDED = 2
export const DESK_LOGIN_NEEDED = -3

/** A code in letters, such as "balance". Codes of digits are converted to numbers. */
export type TextCode = string & {}

/** A sum of money or another figure, as the mall sent it ("1,300.00"). To calculate, use `cents(amount)`. */
export type Amount = string | number

/** One page of a list. The mall sends the totals in one of two forms. */
export interface PageOf<Row> {
  list: Row[]
  page_count?: number
  pagination?: Partial<Record<'current_page' | 'pageSize' | 'page_count' | 'total_count' | 'totalCount', number>>
}
