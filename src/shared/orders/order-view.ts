import type { Fact } from '@/shared/layout/FactList.vue'
import type { IconName } from '@/shell/icons'

/** One button of an order. */
export interface OrderAction {
  name: string
  run: () => unknown
  /** What most likely comes next, or least. */
  look?: 'main' | 'quiet'
}

/** Who stands at the other end of an order: the seller, to a merchant the buyer. */
export interface Party {
  name: string
  picture?: string
  open?: () => unknown
}

export interface SoldGoods {
  picture: string
  /** It can be seen large. */
  enlarges?: boolean
  name: string
  /** What was chosen of them. */
  note?: string
  price?: string
  num?: number
  /** What kind of goods they are. */
  mark?: string
  /** How their after-sale stands. */
  state?: string
  open?: () => unknown
  action?: OrderAction
}

/** An order in a list. */
export interface OrderSummary {
  /** Whose order it is, or else its number or day. */
  head: Party
  state?: string
  /** Nothing is left to do: the state is grey. */
  over?: boolean
  goods: SoldGoods[]
  delivery?: string
  sum?: Sum
  open?: () => unknown
  actions: OrderAction[]
}

export interface Sum {
  name: string
  price?: string
}

/** An order on a page of its own. */
export interface OrderView {
  title: string
  state: { name: string; hint?: string; icon?: IconName }
  /** How far it is on its way; `at` is the last step done. */
  progress?: { steps: string[]; at: number }
  to?: Destination
  party?: Party
  goods: SoldGoods[]
  facts: Fact[]
  factsTitle?: string
  /** What the last sum is made of. */
  amounts?: Fact[]
  paid?: Sum
  actions: OrderAction[]
}

/** Who gets an order, and where. */
export interface Destination {
  name?: string
  mobile?: string
  address?: string
  /** Hands it over there. */
  store?: {
    name: string
    /** Something is done there; else something is fetched. */
    serves?: boolean
    mobile: string
    /** Address of the picture that it wants to see, asked for at each look; absent while there is nothing to hand over. */
    code?: () => Promise<string>
  }
}
