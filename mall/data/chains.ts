import type { ChainBlock, ChainDelivery } from '../../src/server/chain.ts'
import { DAY, HOUR, MINUTE, now } from '../clock.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { type ChainGoods, recommend, sellOwn } from '../chains/chain-goods.ts'
import type { Chain } from '../chains/chains.ts'

const text = (content: string): ChainBlock => ({ type: 4, content })
const pictures = (type: 1 | 3, ...names: string[]): ChainBlock => ({
  type,
  content: JSON.stringify(names.map(name => picture(`${name}.webp`))),
})

const fetched = (pick_up_id: number): ChainDelivery => ({
  open_postage: 0,
  postage: '0.00',
  postage_free_money: '0.00',
  open_pick_up: 1,
  pick_up_id,
  default_delivery: 2,
})
const sent = (postage: number, postage_free_money: number): ChainDelivery => ({
  open_postage: 1,
  postage: yuan(postage),
  postage_free_money: yuan(postage_free_money),
  open_pick_up: 0,
  pick_up_id: 0,
  default_delivery: 1,
})

/** Chains from before today. The first one is a neighbour's and still open, with pickup and delivery. */
export function firstChains(): Omit<Chain, 'id'>[] {
  const write = (
    owner: number,
    title: string,
    content: ChainBlock[],
    goods: ChainGoods[],
    delivery: ChainDelivery,
    starts: number,
    ends: number,
  ): Omit<Chain, 'id'> => ({
    owner,
    title,
    content: content.map((block, at) => ({ ...block, id: at + 1 })),
    goods,
    delivery,
    startsAt: now() + starts,
    endsAt: now() + ends,
  })
  const own = (name: string, price: number, original_price: number, stock: number, file: string, more = {}) =>
    sellOwn({
      name,
      price,
      original_price,
      stock,
      pictures: [picture(`${file}.webp`)],
      detail: `${name}，数量有限，先到先得。`,
      ...more,
    })

  return [
    write(
      2,
      '周末草莓拼单，周六早上现摘',
      [
        text('大棚就在隔壁村，周六清早摘，中午前到小区。怕压的可以到我家门口自己取，也可以快递到家。'),
        pictures(3, 'fresh-strawberry', 'fresh-grape', 'fresh-melon'),
      ],
      [
        own('奶油草莓 两斤装', 45, 59, 60, 'fresh-strawberry', { restriction_num: 5 }),
        own('阳光青提 一串', 29.9, 39.9, 40, 'fresh-grape', { minimum_num: 2 }),
        own('麒麟西瓜', 19.9, 0, 30, 'fresh-melon', {
          attributes: [{ name: '大小', values: [{ name: '半个' }, { name: '整个' }] }],
        }),
      ],
      { ...fetched(3), open_postage: 1, default_delivery: 2 },
      -5 * HOUR,
      2 * DAY,
    ),
    write(
      1,
      '满满花店：每周一束，给家里换个心情',
      [text('花材每周三到店，扎好后通知大家来拿。花瓶自备，麻烦早点来，放久了花会渴。'), pictures(1, 'fresh-roses')],
      [
        own('向日葵 五枝', 39, 49, 20, 'fresh-sunflower'),
        own('玫瑰 十枝', 59, 79, 25, 'fresh-roses', { restriction_num: 3 }),
      ],
      { ...fetched(2), open_postage: 1 },
      -26 * HOUR,
      DAY,
    ),
    write(
      3,
      '手工面包，周五出炉',
      [
        text('无添加，当天烤当天发。满 60 元包邮，同城第二天到。'),
        pictures(3, 'fresh-toast', 'fresh-croissant', 'fresh-baguette'),
      ],
      [
        own('北海道吐司', 22, 0, 50, 'fresh-toast', {
          attributes: [{ name: '切法', values: [{ name: '切片' }, { name: '整条' }] }],
        }),
        own('黄油可颂 四只', 32, 40, 40, 'fresh-croissant'),
      ],
      sent(8, 60),
      -3 * HOUR,
      30 * HOUR,
    ),
    write(
      4,
      '用了半年才敢推荐的两样东西',
      [text('都是商城的货，商家直接发，坏了照样退换。')],
      [recommend(12), recommend(49)],
      sent(10, 2000),
      -8 * HOUR,
      4 * DAY,
    ),
    write(
      1,
      '多肉拼盘，下周开团',
      [text('自己养的，服过盆，随手浇水就能活。'), pictures(1, 'fresh-succulent')],
      [own('多肉拼盘 六棵', 35, 48, 30, 'fresh-succulent')],
      sent(6, 99),
      3 * DAY,
      6 * DAY,
    ),
    write(
      1,
      '冬至饺子，感谢大家捧场',
      [text('三种馅，冻好了来拿。'), pictures(1, 'fresh-dumplings')],
      [own('手工水饺 五十只', 42, 0, 0, 'fresh-dumplings')],
      fetched(1),
      -9 * DAY,
      -2 * DAY - 20 * MINUTE,
    ),
  ]
}
