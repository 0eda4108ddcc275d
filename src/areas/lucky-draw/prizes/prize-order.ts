import { PrizeOrderStatus, type RaffleGoods } from '@/server/raffle'
import type { SoldGoods } from '@/shared/orders/order-view'
import type { IconName } from '@/shell/icons'

export const states: Record<PrizeOrderStatus, { name: string; hint?: string; icon: IconName }> = {
  [PrizeOrderStatus.cancelled]: { name: '已取消', icon: 'check' },
  [PrizeOrderStatus.unsent]: { name: '待发货', hint: '等待卖家发货', icon: 'gift' },
  [PrizeOrderStatus.sent]: { name: '待收货', hint: '14天后自动收货', icon: 'truck' },
  [PrizeOrderStatus.received]: { name: '待评价', icon: 'star' },
  [PrizeOrderStatus.reviewed]: { name: '已完成', icon: 'check' },
}

/** The mall may send an order without its goods. */
export const prizeOf = ({ goods }: { goods?: RaffleGoods }): SoldGoods => ({
  picture: goods?.pic ?? '',
  name: goods?.name ?? '',
  note: goods?.goods_attr?.attr_name_str,
  price: goods?.price,
  num: 1,
})
