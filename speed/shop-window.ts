import { goodsCard, stock } from '../mall/goods'
import { picture } from '../mall/pictures'

/** The reply for a typical home page: banners, ten icons, a notice and products. */
export function shopWindow(goods: number) {
  const banners = [1, 2, 3, 4].map(n => ({ picUrl: picture(`banner-${n}.webp`), url: '', openType: 'navigate' }))
  const navs = Array.from({ length: 10 }, (_, at) => ({
    name: `频道${at + 1}`,
    icon: picture(`nav-${String(at + 1).padStart(2, '0')}.webp`),
    url: '',
    openType: 'navigate',
  }))
  const list = Array.from({ length: goods }, (_, at) => ({ ...goodsCard(stock[at % stock.length]!), id: at + 1 }))
  const page_data = [
    { id: 'banner', data: { style: 1, height: 320, banners } },
    { id: 'nav', data: { navs, rows: 2, columns: 5, color: '#333333', background: '#ffffff' } },
    { id: 'notice', data: { content: '本周会员日满二百减三十，客服在线时间为每日九点至二十一点' } },
    {
      id: 'goods',
      data: { list, listStyle: 2, goodsStyle: 1, showGoodsName: '1', showGoodsPrice: '1', showBuyBtn: 1 },
    },
  ]
  return { code: 0, msg: 'ok', data: { name: '首页', page_data } }
}
