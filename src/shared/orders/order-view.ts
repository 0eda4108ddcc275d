import type { Fact } from '@/shared/layout/FactList.vue'
import type { IconName } from '@/shell/icons'

/** A button of an order. */
export interface OrderAction {
  name: string
  run: () => unknown
  /** The main button is filled, a quiet one is grey. */
  look?: 'main' | 'quiet'
}

/** What stands above an order's products: the seller, or its number or date. */
export interface OrderHead {
  name: string
  picture?: string
  open?: () => unknown
}

export interface SoldGoods {
  picture: string
  /** A tap shows the picture large. */
  enlargesPicture?: boolean
  name: string
  /** The chosen attributes. */
  note?: string
  price?: string
  num?: number
  /** A label such as 预约. */
  mark?: string
  /** The state of their refund. */
  state?: string
  open?: () => unknown
  action?: OrderAction
}

/** An order in a list. */
export interface OrderSummary {
  head: OrderHead
  state?: string
  /** The order is closed: its state is grey. */
  over?: boolean
  goods: SoldGoods[]
  /** Beside the sum, such as the way of delivery. */
  footnote?: string
  sum?: Sum
  open?: () => unknown
  actions: OrderAction[]
}

export interface Sum {
  name: string
  price?: string
}

/** The page of a single order. */
export interface OrderView {
  title: string
  state: { name: string; hint?: string; icon?: IconName }
  to?: Destination
  head?: OrderHead
  goods: SoldGoods[]
  facts: Fact[]
  factsTitle?: string
  /** The parts of the total. */
  amounts?: Fact[]
  paid?: Sum
  actions: OrderAction[]
}

/** The person and the address that an order goes to. */
export interface Destination {
  name?: string
  mobile?: string
  address?: string
  /** The store where it is picked up. */
  store?: {
    name: string
    mobile: string
    /** Loads the address of the picture with the pickup code, each time it is opened. Undefined if there is no code. */
    code?: () => Promise<string>
  }
}
