/*
 * Expands short rows into full catalogue records and registers them as unlisted goods while the
 * module loads. One helper derives the market price, the sales figure and the nested attributes,
 * and fills the other fields with fixed values. Nothing is exported, so an import for the side
 * effect is enough. It has to run before the loop in stores.ts, which looks for shelf products
 * that aren't on sale yet.
 */
import type { CatalogueGoods } from '../data/catalogue.ts'
import { addUnlistedGoods } from '../goods.ts'

/**
 * ['杯型', '中杯', '大杯'] becomes { name: '杯型', values: [{ name: '中杯' }, { name: '大杯' }] }.
 */
type AttributeGroup = [name: string, ...values: string[]]

/**
 * A price of 26 gives a market price of 32.5, rounded to 33. Sales depend on the id alone: for
 * 201, 19497 % 1900 = 497, and 180 + 497 = 677.
 */
const goods = (
  id: number,
  name: string,
  subtitle: string,
  category: number,
  price: number,
  picture: string,
  attributes: AttributeGroup[] = [],
): CatalogueGoods => ({
  id,
  name,
  subtitle,
  category,
  price,
  marketPrice: Math.round(price * 1.25),
  // Looks random, but stays the same.
  sales: 180 + ((id * 97) % 1900),
  stock: 240,
  unit: '份',
  brand: '',
  pictures: [`${picture}.webp`],
  attributes: attributes.map(([group, ...values]) => ({ name: group, values: values.map(value => ({ name: value })) })),
  detail: [subtitle, '当天现做，下单后为您准备。配送约 30 分钟，也可以到店自提。'],
  tags: [],
})

const cupSize: AttributeGroup = ['杯型', '中杯', '大杯']

/** The stores' own products. An id begins with the id of the store. */
addUnlistedGoods([
  goods(201, '燕麦拿铁', '燕麦奶与晨山拼配，绵密顺口', 72, 26, 'fresh-latte', [['温度', '热', '冰'], cupSize]),
  goods(202, '冰美式', '两份浓缩，加满冰块', 72, 18, 'fresh-iced', [cupSize]),
  goods(203, '抹茶拿铁', '宇野抹茶现打，微甜', 72, 28, 'fresh-matcha', [['温度', '热', '冰'], cupSize]),
  goods(204, '埃塞手冲', '茉莉与柑橘的香气，单杯现冲', 72, 36, 'fresh-pour'),
  goods(205, '海盐巧克力蛋糕', '配一杯美式刚刚好', 73, 29, 'fresh-cake'),
  goods(301, '奶油草莓一斤', '今早刚摘，颗颗带香', 71, 32.8, 'fresh-strawberry'),
  goods(302, '阳光青提一串', '皮薄无籽，脆甜', 71, 39.9, 'fresh-grape'),
  goods(303, '麒麟西瓜半个', '冰镇好了，配一把勺子', 71, 19.9, 'fresh-melon'),
  goods(401, '黄油可颂', '二十七层酥皮，早上七点出炉', 73, 12, 'fresh-croissant'),
  goods(402, '北海道吐司', '撕着吃，拉丝柔软', 73, 22, 'fresh-toast', [['切法', '切片', '整条']]),
  goods(403, '海盐法棍', '外脆里韧，麦香十足', 73, 16, 'fresh-baguette'),
  goods(404, '草莓奶油蛋糕', '一人份，动物奶油', 73, 32, 'fresh-shortcake'),
  goods(601, '粉玫瑰花束', '十一枝，附手写卡片', 56, 99, 'fresh-roses', [['包装', '牛皮纸', '雾面纸']]),
  goods(602, '向日葵花束', '给今天一点太阳', 56, 69, 'fresh-sunflower'),
  goods(603, '多肉小花园', '五株拼盆，半个月浇一次水', 56, 45, 'fresh-succulent'),
  goods(1001, '招牌红烧肉', '小火两小时，肥而不腻', 73, 48, 'fresh-pork', [['份量', '小份', '大份']]),
  goods(1002, '番茄牛腩煲', '汤汁拌饭，一滴不剩', 73, 58, 'fresh-stew', [['份量', '小份', '大份']]),
  goods(1003, '蒜蓉时蔬', '今天是菜心', 73, 22, 'fresh-greens'),
  goods(1004, '手工小笼包', '一笼八只，小心汤汁', 73, 26, 'fresh-dumplings'),
  goods(1005, '柴火白米饭', '一人一碗刚刚好', 73, 3, 'fresh-rice'),
])
