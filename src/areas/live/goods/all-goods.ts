import type { PageOf } from '@/server/endpoint'
import type { LiveGoods } from '@/server/live'

/** The products of all pages, one request after another. */
export async function allGoods(ask: (page: number) => Promise<PageOf<LiveGoods>>): Promise<LiveGoods[]> {
  const goods = new Map<number, LiveGoods>()
  for (let page = 1; ; page++) {
    const reply = await ask(page)
    const lastSize = goods.size
    reply?.list?.forEach(product => goods.set(product.id, product))
    // Some malls send all products again for each page.
    if (goods.size === lastSize || page >= (reply.page_count ?? 1)) return [...goods.values()]
  }
}
