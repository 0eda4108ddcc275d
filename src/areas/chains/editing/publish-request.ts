import { ChainKind, type ChainPublishRequest } from '@/server/chain-goods'
import { type ChainDraft, type DraftGoods, plainAmount } from './draft'
import { attrGroupFields, isSentBySupplier, skuFields, supplyTerms } from './supplier-offer'

/** The first reason why a draft can't be published yet. */
export function missingIn(draft: ChainDraft): string | undefined {
  const { title, blocks, kind, goods, delivery, start, end, offer } = draft
  if (!title.trim()) return '团购活动标题不能为空'
  if (!filledBlocks(blocks).length) return '团购活动内容不能为空'
  for (const product of goods) {
    const missing = missingInGoods(product, draft)
    if (missing) return missing
  }
  if (kind === ChainKind.supplierGoods && !isSentBySupplier(offer!) && !delivery?.point) return '请选择自提点'
  if (kind === ChainKind.ownGoods && !delivery) return '请选择物流方式'
  if (kind === ChainKind.ownGoods && delivery!.byPickup && !delivery!.point) return '请选择自提地点'
  if (!start) return '请选择开始团购物流时间'
  if (!end) return '请选择结束团购物流时间'
  if (end <= start) return '结束时间须晚于开始时间'
  return undefined
}

function missingInGoods(product: DraftGoods, { kind, offer, serverValues }: ChainDraft) {
  if (kind !== ChainKind.mallGoods && !(offer && isSentBySupplier(offer))) {
    if (!product.name.trim()) return '商品名称不能为空'
    if (!product.detail.trim()) return '商品描述不能为空'
    // The page for pictures can be left without choosing any.
    if (kind === ChainKind.ownGoods && !product.pic_url.length) return '请上传商品图片'
    if (kind === ChainKind.ownGoods && !product.attr_default_name.trim()) return '商品规格不能为空'
    if (!product.price) return '商品价格不能为空'
    if (!product.stock) return '商品库存不能为空'
  }
  const minimum = Number(product.minimum_num)
  const maximum = Number(product.restriction_num)
  if (minimum && maximum && minimum > maximum) return '商品起购数量不能大于限购数量'
  // Sales may have reduced the stock below the minimum quantity. That is accepted unless one of the two was edited.
  const published = serverValues?.goods[product.id!]
  const isUnchanged = published?.stock === product.stock && published.minimum_num === product.minimum_num
  return minimum > stockOf(product) && !isUnchanged ? '起购数量不能大于库存' : undefined
}

/** In sales units: boxes or pieces. */
const stockOf = ({ stock, skus }: DraftGoods) =>
  skus ? skus.reduce((sum, sku) => sum + Number(sku.stock), 0) : Number(stock)

const filledBlocks = (blocks: ChainDraft['blocks']) =>
  blocks.filter(({ content }) => (typeof content === 'string' ? content.trim() : content.length))

const switchOf = (open?: boolean) => (open ? '1' : '0')

/** The request that publishes a draft. Its switches are texts or numbers, as the mall expects each of them. */
export function publishRequest({ id, title, blocks, kind, goods, delivery, start, end, offer }: ChainDraft) {
  const rows = goods.map(({ skus, ...product }, index) => ({
    ...product,
    ...(skus && { attr: skuFields(skus, product.unit_info!), goods_num: product.stock }),
    cost_price: product.cost_price || '0',
    minimum_num: product.minimum_num || '0',
    restriction_num: product.restriction_num || '0',
    original_price: product.original_price || '0',
    restriction_status: Number(product.restriction_num) > 0 ? 1 : '0',
    sort: skus ? product.sort : index + 1,
  }))
  const common = {
    ...(id && { id }),
    title,
    start_at: `${start}:00`,
    end_at: `${end}:00`,
    postage: delivery?.postage || '0',
    postage_free_money: delivery?.freeFrom || '0',
    content: filledBlocks(blocks).map((block, index) => ({ ...block, sort: index + 1 })),
    relay_type: kind,
  } as const
  if (kind === ChainKind.supplierGoods) {
    const { id: offerId, user, distribution, roleId } = offer!
    const goodsList = rows.map((product, index) => {
      const skus = goods[index]!.skus!
      return { attrGroups: attrGroupFields(skus, product.unit_info!), ...supplyTerms(skus), goods: product }
    })
    const request: ChainPublishRequest = {
      ...common,
      // Without seconds, unlike the times of other chains.
      start_at: start,
      end_at: end,
      ...(isSentBySupplier(offer!)
        ? {
            open_postage: '1',
            postage: plainAmount(distribution.freight) || '0',
            postage_free_money: plainAmount(distribution.package_mail) || '0',
            open_pick_up: 0,
            pick_up_id: 0,
          }
        : { open_postage: 0, postage: 0, postage_free_money: 0, open_pick_up: 1, pick_up_id: delivery!.point!.id }),
      default_delivery: 0,
      goodsList,
      group_call_attr_type: 1,
      group_call_id: offerId,
      role_id: roleId,
      form_data: JSON.stringify({
        id: offerId,
        // Despite its name the supplier's id.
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
    kind === ChainKind.mallGoods
      ? {
          ...common,
          open_postage: '1',
          postage: '0',
          postage_free_money: '0',
          open_pick_up: '0',
          pick_up_id: 0,
          default_delivery: 0,
          goodsList: [],
          goods_id: rows.map(({ id, minimum_num }) => ({ id: id!, minimum_num })),
        }
      : {
          ...common,
          open_postage: switchOf(delivery?.byCourier),
          open_pick_up: switchOf(delivery?.byPickup),
          ...(delivery?.byPickup && delivery.point && { pick_up_id: delivery.point.id }),
          default_delivery: delivery?.defaultType ?? 0,
          goodsList: rows.map(product => ({ attrGroups: [], goods: product })),
        }
  return request
}
