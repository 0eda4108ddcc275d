import { BlockType, type ChainBlock, type ChainDelivery, DeliveryType } from '../../src/server/chain.ts'
import { type ChainGoods, type OwnGoods, recommend, sellOwn } from '../chains/chain-goods.ts'
import type { Chain } from '../chains/chains.ts'
import { DAY, HOUR, MINUTE, now } from '../clock.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'

const text = (content: string): ChainBlock => ({ id: 1, type: BlockType.text, content })
/** Pictures below the text. */
const pictures = (type: BlockType, ...names: string[]): ChainBlock => ({
  id: 2,
  type,
  content: JSON.stringify(names.map(name => picture(`${name}.webp`))),
})

const pickup = (pick_up_id: number): ChainDelivery => ({
  open_postage: 0,
  postage: '0.00',
  postage_free_money: '0.00',
  open_pick_up: 1,
  pick_up_id,
  default_delivery: DeliveryType.pickup,
})
const pickupOrCourier = (pick_up_id: number): ChainDelivery => ({ ...pickup(pick_up_id), open_postage: 1 })
const courier = (postage: number, freeFrom: number): ChainDelivery => ({
  open_postage: 1,
  postage: yuan(postage),
  postage_free_money: yuan(freeFrom),
  open_pick_up: 0,
  pick_up_id: 0,
  default_delivery: DeliveryType.courier,
})

/** A self-sold product with one picture. */
const selfSold = ({ file, ...goods }: Omit<OwnGoods, 'pictures' | 'detail'> & { file: string }): ChainGoods =>
  sellOwn({ ...goods, pictures: [picture(`${file}.webp`)], detail: `${goods.name}，数量有限，先到先得。` })

/** Chains from before today. The first one is a neighbour's and still open, with pickup and delivery. */
export const firstChains = (): Omit<Chain, 'id'>[] => [
  {
    owner: 2,
    title: '周末草莓拼单，周六早上现摘',
    content: [
      text('大棚就在隔壁村，周六清早摘，中午前到小区。怕压的可以到我家门口自己取，也可以快递到家。'),
      pictures(BlockType.smallPictures, 'fresh-strawberry', 'fresh-grape', 'fresh-melon'),
    ],
    goods: [
      selfSold({
        name: '奶油草莓 两斤装',
        price: 45,
        original_price: 59,
        stock: 60,
        file: 'fresh-strawberry',
        restriction_num: 5,
      }),
      selfSold({
        name: '阳光青提 一串',
        price: 29.9,
        original_price: 39.9,
        stock: 40,
        file: 'fresh-grape',
        minimum_num: 2,
      }),
      selfSold({
        name: '麒麟西瓜',
        price: 19.9,
        stock: 30,
        file: 'fresh-melon',
        attributes: [{ name: '大小', values: [{ name: '半个' }, { name: '整个' }] }],
      }),
    ],
    delivery: pickupOrCourier(3),
    startsAt: now() - 5 * HOUR,
    endsAt: now() + 2 * DAY,
  },
  {
    owner: 1,
    title: '满满花店：每周一束，给家里换个心情',
    content: [
      text('花材每周三到店，扎好后通知大家来拿。花瓶自备，麻烦早点来，放久了花会渴。'),
      pictures(BlockType.largePictures, 'fresh-roses'),
    ],
    goods: [
      selfSold({ name: '向日葵 五枝', price: 39, original_price: 49, stock: 20, file: 'fresh-sunflower' }),
      selfSold({
        name: '玫瑰 十枝',
        price: 59,
        original_price: 79,
        stock: 25,
        file: 'fresh-roses',
        restriction_num: 3,
      }),
    ],
    delivery: pickupOrCourier(2),
    startsAt: now() - 26 * HOUR,
    endsAt: now() + DAY,
  },
  {
    owner: 3,
    title: '手工面包，周五出炉',
    content: [
      text('无添加，当天烤当天发。满 60 元包邮，同城第二天到。'),
      pictures(BlockType.smallPictures, 'fresh-toast', 'fresh-croissant', 'fresh-baguette'),
    ],
    goods: [
      selfSold({
        name: '北海道吐司',
        price: 22,
        stock: 50,
        file: 'fresh-toast',
        attributes: [{ name: '切法', values: [{ name: '切片' }, { name: '整条' }] }],
      }),
      selfSold({ name: '黄油可颂 四只', price: 32, original_price: 40, stock: 40, file: 'fresh-croissant' }),
    ],
    delivery: courier(8, 60),
    startsAt: now() - 3 * HOUR,
    endsAt: now() + 30 * HOUR,
  },
  {
    owner: 4,
    title: '用了半年才敢推荐的两样东西',
    content: [text('都是商城的货，商家直接发，坏了照样退换。')],
    goods: [recommend(12), recommend(49)],
    delivery: courier(10, 2000),
    startsAt: now() - 8 * HOUR,
    endsAt: now() + 4 * DAY,
  },
  {
    owner: 1,
    title: '多肉拼盘，下周开团',
    content: [text('自己养的，服过盆，随手浇水就能活。'), pictures(BlockType.largePictures, 'fresh-succulent')],
    goods: [selfSold({ name: '多肉拼盘 六棵', price: 35, original_price: 48, stock: 30, file: 'fresh-succulent' })],
    delivery: courier(6, 99),
    startsAt: now() + 3 * DAY,
    endsAt: now() + 6 * DAY,
  },
  {
    owner: 1,
    title: '冬至饺子，感谢大家捧场',
    content: [text('三种馅，冻好了来拿。'), pictures(BlockType.largePictures, 'fresh-dumplings')],
    goods: [selfSold({ name: '手工水饺 五十只', price: 42, stock: 0, file: 'fresh-dumplings' })],
    delivery: pickup(1),
    startsAt: now() - 9 * DAY,
    endsAt: now() - 2 * DAY - 20 * MINUTE,
  },
]
