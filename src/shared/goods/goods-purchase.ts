import { orderApi, type OrderLine } from '@/server/order'
import { askMall, Refused, showError } from '@/session/request'
import { orderData, type PurchaseContext } from '@/shared/orders/order-data'
import { mustKeep } from '@/shared/requests/use-action'
import { asQuery, type Query } from '@/shell/address'
import { confirm } from '@/shell/feedback'
import { topPage } from '@/shell/stack'

/** Whether the mall sells this quantity. Shows the reason if not. */
export async function allowsQuantity(goods_id: number, nums: number): Promise<boolean> {
  try {
    await askMall(orderApi.checkLimits, { goods_id, nums })
    return true
  } catch (error) {
    showError(error)
    return false
  }
}

/** Whether this member may buy the product. Some are for certain members only. */
export async function allowsMember(goods_id: number, nums: number): Promise<boolean> {
  const page = topPage()
  try {
    await askMall(orderApi.checkMemberLevel, { goods_id, nums })
    return true
  } catch (error) {
    // Code 1 refuses the member. Other codes ask for a login, for example.
    if (!(error instanceof Refused) || error.code !== 1) throw error
    // No dialog if the shopper has opened another page in the meantime.
    if (topPage() === page) await confirm({ title: '提示', text: '该商品为指定会员购买' })
    return false
  }
}

/**
 * Stores products for an order form, without the cart. Ends the action if the phone's storage is full. `context`: what led to
 * the purchase, such as an album, which the order names as its source.
 */
export const storeForOrderForm = (line: Pick<OrderLine, 'id' | 'goods_attr_id' | 'num'>, context?: PurchaseContext) =>
  mustKeep(orderData, [{ ...line, cart_id: 0, source: context }])

/** How the shopper came to the product, for the order form. Read from the product page's query. */
export function orderFormQuery(query: Query, mchId?: number): Query {
  const { sign = '', uid = '', jump_url = '', content_id = '', fundraising_id } = query
  const origin: Record<string, string | number | undefined> =
    sign === 'short_video'
      ? { sign, related_user_id: query.related_user_id ?? '', uid }
      : sign === 'course'
        ? { sign, courseIds: query.courseIds, activityCourseId: query.course_activity_id }
        : jump_url
          ? { jump_url, content_id }
          : { uid, mchId: mchId || undefined }
  return asQuery({ ...origin, fundraising_id: fundraising_id || undefined })
}
