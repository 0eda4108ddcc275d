/*
 * Answers the group-draw pages: the main list, the list of one category, and the captions and
 * rules. Both lists turn activities into rows with `rowOf` and let `pageOf` cut the pages.
 * `departmentOf` links a product to its top category, both for the menu and for the filter. The
 * menu is worked out once at load, while rows are built on each request, so that `join_num` is
 * current.
 */
import { groupDrawApi, type DrawGoods } from '../../src/server/group-draw.ts'
import { answer, pageOf } from '../answer.ts'
import { categories } from '../data/catalogue.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'
import { activities, type DrawActivity, accountNames } from './activities.ts'
import { fillingOf } from './draws.ts'

/**
 * `id` is the product's, and the activity's own id is sent as `activity_id`. Mixing them up breaks
 * links, since the detail page's address carries both, plus the warehouse id.
 */
const rowOf = (activity: DrawActivity): DrawGoods => {
  const { id, goods, warehouse, group_num, random_win_num, fail_attend_prize, fail_attend_prize_type } = activity
  return {
    id: goods.id,
    goods_warehouse_id: warehouse.id,
    activity_id: id,
    price: yuan(goods.price),
    join_num: fillingOf(activity),
    goodsWarehouse: {
      name: goods.name,
      cover_pic: picture(goods.pictures[0]!),
      original_price: yuan(goods.marketPrice),
    },
    activity: { group_num, random_win_num, fail_attend_prize, fail_attend_prize_type },
  }
}

const departmentOf = ({ goods }: DrawActivity) => Math.floor(goods.category / 10)
/**
 * Keeps only categories with at least one activity, in the catalogue's order. `activities` must
 * therefore be filled by the time this module loads.
 */
const departments = categories.filter(({ id }) => activities.some(activity => departmentOf(activity) === id))
const COLOURS = ['rgb(219,5,5)', 'rgb(188,70,20)', 'rgb(30,110,80)', 'rgb(40,80,160)', 'rgb(250,225,190)']

// The first three activities get the banners 1 to 3 by position. With fewer activities the
// carousel is shorter.
answer(groupDrawApi.zone, ({ page, pagesize }) => ({
  ...pageOf(activities.map(rowOf), page, pagesize),
  money_type_arr: accountNames,
  is_display_reward: 1,
  carousel: activities.slice(0, 3).map(({ id, goods, warehouse }, at) => ({
    pic_path: picture(`banner-${at + 1}.webp`),
    pic_link: `/plugins/luckyGroup/product/detail?proId=${goods.id}&goodsWareHouseId=${warehouse.id}&activityId=${id}`,
  })),
  category: departments.map(({ id, name, children }) => ({ id, title: name, pic_path: picture(children[0]!.picture) })),
  app_title: '幸运拼团',
  share_title: '幸运拼团，拼中就发货',
  share_image: picture('banner-1.webp'),
  share_desc: '没拼中全额退款，还有补偿',
}))

answer(groupDrawApi.categories, ({ page, category_id }) => ({
  ...pageOf(activities.filter(activity => departmentOf(activity) === Number(category_id)).map(rowOf), page),
  money_type_arr: accountNames,
  is_display_reward: 0,
  category: {
    bgcolor: COLOURS[Number(category_id) % COLOURS.length]!,
    pic_adv: picture(`banner-${(Number(category_id) % 5) + 1}.webp`),
    adv_link: '/plugins/luckyGroup/group/rule',
  },
}))

answer(groupDrawApi.captions, () => ({ group_buy_text: '幸运拼团' }))
answer(groupDrawApi.rules, () => ({
  title: '拼团描述',
  desc: [
    '<h2>怎么参加</h2><p>选好商品，付款后就进入正在凑人的团。人满后由商城随机抽出拼中的人。</p>',
    '<h2>拼中了</h2><p>商品按下单地址发货，快递进度在我的订单里查看。</p>',
    '<h2>没拼中</h2><p>付的钱全额退回余额，并得到活动写明的补偿。</p>',
  ].join(''),
}))
