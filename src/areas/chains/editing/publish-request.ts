import type { ChainPublishRequest } from '@/server/chain-goods'
import type { ChainDraft, DraftGoods } from './draft'
import { isSentBySupplier, soldGroups, soldKinds, supplyTerms } from './group-call'

/** The first reason why a draft can't be published yet. */
export function missingIn(draft: ChainDraft): string | undefined {
  const { title, blocks, kind, goods, delivery, start, end, call } = draft
  if (!title.trim()) return '团购活动标题不能为空'
  if (!filled(blocks).length) return '团购活动内容不能为空'
  for (const [at, one] of goods.entries()) {
    const missing = missingInGoods(one, draft)
    if (missing) return goods.length > 1 ? `第${at + 1}个商品：${missing}` : missing
  }
  if (kind === 'group_call' && !isSentBySupplier(call!) && !delivery?.point) return '请选择自提点'
  if (kind === 'relay' && !delivery) return '请选择物流方式'
  if (kind === 'relay' && delivery!.byPickup && !delivery!.point) return '请选择自提地点'
  if (!start) return '请选择开始时间'
  if (!end) return '请选择结束时间'
  if (end <= start) return '结束时间须晚于开始时间'
  return undefined
}

function missingInGoods(one: DraftGoods, { kind, call, found }: ChainDraft) {
  if (kind !== 'goods' && !(call && isSentBySupplier(call))) {
    if (!one.name.trim()) return '商品名称不能为空'
    if (!one.detail.trim()) return '商品描述不能为空'
    // The page for pictures can be left without choosing any.
    if (kind === 'relay' && !one.pic_url.length) return '请上传商品图片'
    if (kind === 'relay' && !one.attr_default_name.trim()) return '商品规格不能为空'
    if (!one.price) return '商品价格不能为空'
    if (!one.stock) return '商品库存不能为空'
  }
  const [least, most] = [Number(one.minimum_num), Number(one.restriction_num)]
  if (least && most && least > most) return '商品起购数量不能大于限购数量'
  // A stock below the minimum quantity is accepted as long as neither was edited: it has sold down to that.
  const was = found?.goods[one.id!]
  const isAsFound = was?.stock === one.stock && was.minimum_num === one.minimum_num
  return least > stockOf(one) && !isAsFound ? '起购数量不能大于库存' : undefined
}

/** In sales units: boxes or pieces. */
const stockOf = ({ stock, kinds }: DraftGoods) =>
  kinds ? kinds.reduce((sum, kind) => sum + Number(kind.stock), 0) : Number(stock)

/** Leaves out empty blocks. */
const filled = (blocks: ChainDraft['blocks']) =>
  blocks.filter(({ content }) => (typeof content === 'string' ? content.trim() : content.length))

const switchOf = (open?: boolean) => (open ? '1' : '0')

export function publishRequest({ id, title, blocks, kind, goods, delivery, start, end, call }: ChainDraft) {
  const rows = goods.map(({ kinds, ...one }, at) => ({
    ...one,
    ...(kinds && { attr: soldKinds(kinds, one.unit_info!), goods_num: one.stock }),
    cost_price: one.cost_price || '0',
    minimum_num: one.minimum_num || '0',
    restriction_num: one.restriction_num || '0',
    original_price: one.original_price || '0',
    restriction_status: Number(one.restriction_num) > 0 ? 1 : '0',
    sort: at + 1,
  }))
  const common = {
    ...(id && { id }),
    title,
    start_at: `${start}:00`,
    end_at: `${end}:00`,
    postage: delivery?.postage ?? '0',
    postage_free_money: delivery?.freeFrom ?? '0',
    content: filled(blocks).map((block, at) => ({ ...block, sort: at + 1 })),
    relay_type: kind,
  } as const
  if (kind === 'group_call') {
    const { id: call_id, user, distribution, role } = call!
    const goodsList = rows.map((one, at) => {
      const kinds = goods[at]!.kinds!
      return { attrGroups: soldGroups(kinds, one.unit_info!), ...supplyTerms(kinds), goods: one }
    })
    const request: ChainPublishRequest = {
      ...common,
      start_at: start,
      end_at: end,
      ...(isSentBySupplier(call!)
        ? {
            open_postage: '1',
            postage: String(distribution.freight),
            postage_free_money: String(distribution.package_mail),
            open_pick_up: 0,
            pick_up_id: 0,
          }
        : { open_postage: 0, open_pick_up: 1, pick_up_id: delivery!.point!.id }),
      default_delivery: 0,
      goodsList,
      group_call_attr_type: 1,
      group_call_id: call_id,
      role_id: role,
      form_data: JSON.stringify({
        id: call_id,
        group_call_role_id: user.id,
        start_time: start,
        end_time: end,
        distribution,
        goods: goodsList,
      }),
    }
    return request
  }
  // The mall's products are shipped by their merchants, free of charge.
  const request: ChainPublishRequest =
    kind === 'goods'
      ? {
          ...common,
          open_postage: '1',
          postage: '0',
          postage_free_money: '0',
          open_pick_up: '0',
          pick_up_id: 0,
          default_delivery: 0,
          goodsList: [],
          goods_id: rows.map(one => ({ id: one.id!, minimum_num: one.minimum_num })),
        }
      : {
          ...common,
          open_postage: switchOf(delivery?.byCourier),
          open_pick_up: switchOf(delivery?.byPickup),
          ...(delivery?.byPickup && delivery.point && { pick_up_id: delivery.point.id }),
          default_delivery: delivery?.first ?? 0,
          goodsList: rows.map(one => ({ attrGroups: [], goods: one })),
        }
  return request
}
