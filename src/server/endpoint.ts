/** An address of the mall server, with what is asked there and what it answers. */
export interface Endpoint<Ask, Reply> {
  path: string
  /** Never set: it only carries the types. */
  types?: (ask: Ask) => Reply
}

export const endpoint = <Ask, Reply>(path: string): Endpoint<Ask, Reply> => ({ path: path.replace(/^\//, '') })

/** A list that comes page by page; the server counts in one of two ways. */
export interface PageOf<Row> {
  list: Row[]
  page_count?: number
  pagination?: { current_page?: number; page_count?: number; total_count?: number }
}
