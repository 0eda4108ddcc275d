import type { PageOf } from '@/server/endpoint'
import type { LiveGoods } from '@/server/live'

/** The products of all pages, one request after another. */
export async function allGoods(ask: (page: number) => Promise<PageOf<LiveGoods>>): Promise<LiveGoods[]> {
  const goods: LiveGoods[] = []
  for (let page = 1; ; page++) {
    const reply = await ask(page)
    const rows = reply?.list ?? []
    goods.push(...rows)
    if (!rows.length || page >= (reply.page_count ?? 1)) return goods
  }
}
