import type { PrizeOrderStatus, RaffleGoods } from '@/server/raffle'
import type { SoldGoods } from '@/shared/orders/order-view'
import type { IconName } from '@/shell/icons'

export const states: Record<PrizeOrderStatus, { name: string; hint?: string; icon: IconName }> = {
  [-1]: { name: '已取消', icon: 'check' },
  0: { name: '待发货', hint: '等待卖家发货', icon: 'gift' },
  1: { name: '待收货', hint: '发货14天后自动收货', icon: 'truck' },
  2: { name: '待评价', icon: 'star' },
  3: { name: '已完成', icon: 'check' },
}

/** An order whose goods the mall has lost still stands in the list. */
export const prizeOf = ({ goods }: { goods?: RaffleGoods }): SoldGoods => ({
  picture: goods?.pic ?? '',
  name: goods?.name ?? '',
  note: goods?.goods_attr?.attr_name_str,
  price: goods?.price,
  num: 1,
})
