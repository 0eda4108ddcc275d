import type { PayType } from '../../src/server/payment.ts'
import { type CounterAsk, storeApi } from '../../src/server/store.ts'
import { answer, refuse } from '../answer.ts'
import { stores } from '../data/stores.ts'
import { findGoods, addUnlistedGoods } from '../goods.ts'
import { checkPaymentPassword, accountOfPayType } from '../ledger.ts'
import type { Member } from '../members.ts'
import { yuan } from '../money.ts'
import { removeOrder, placeOrder } from '../orders.ts'
import { type OrderTerms, preview } from '../pricing.ts'
import { accountsOf, pay } from '../shopping/cashier.ts'
import { ofStore } from './store-orders.ts'
import { findStore, type Store } from './stores.ts'

const payTypesOf = (member: Member): PayType[] => [...accountsOf(member), 'wechat', 'alipay', 'cash']

/** Added to a store's id. Ids of real products are lower. */
const COUNTER = 90_000

/** Adds the product behind payments at a store's counter. The buyer types its price. */
export const openCounter = ({ id, name, sign }: Store) =>
  addUnlistedGoods([
    {
      id: COUNTER + id,
      name: `${name} 到店买单`,
      subtitle: '',
      category: 72,
      price: 0,
      marketPrice: 0,
      sales: 0,
      stock: 1_000_000,
      unit: '次',
      brand: '',
      pictures: [sign],
      attributes: [],
      detail: [],
      tags: [],
    },
  ])
stores.forEach(openCounter)

answer(storeApi.counter, ({ store_id }) => {
  const { id, name } = findStore(store_id)
  const goods = findGoods(COUNTER + id)
  const { pic_url: logo_img, id: goods_attr_id } = goods.skus[0]!
  return { data: { store_data: { name, logo_img }, goods_attr_id, id: goods.id } }
})

function termsOf({ money, list }: CounterAsk): OrderTerms & { seller: Store } {
  if (!/^\d{1,6}(\.\d{1,2})?$/.test(String(money)) || !Number(money)) refuse('请输入正确的金额')
  const seller = findStore((list[0]?.goods_list[0] ?? refuse('请选择商品')).id - COUNTER)
  return { seller, sending: () => 0, price: yuan(money), pickup: `浙江省 杭州市 西湖区 ${seller.address}` }
}

answer(storeApi.counterPreview, (ask, { member }) => {
  return {
    ...preview(member, ask, termsOf(ask)),
    to_pay: {
      supportPayTypes: payTypesOf(member),
      union_id: 0,
      is_pay_password: member.paymentPassword ? 1 : 0,
      pay_password_status: 1,
      fast_card: [],
      balance_proctect_name: '储值宝支付',
      consumption_protect_name: '消费保支付',
    },
  }
})

answer(storeApi.payAtCounter, ({ pay_type, transaction_password, ...ask }, visit) => {
  const { member } = visit
  const terms = termsOf(ask)
  if (!payTypesOf(member).includes(pay_type)) refuse('请选择支付方式')
  if (accountOfPayType[pay_type]) checkPaymentPassword(member, transaction_password)
  const order = ofStore(placeOrder(member, ask, terms)[0]!, terms.seller, true)
  order.atCounter = true
  try {
    return pay({ union_id: order.id, pay_type, transaction_password }, visit)
  } catch (error) {
    // The order is removed if the payment fails.
    removeOrder(order)
    throw error
  }
})
