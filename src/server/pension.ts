// 养老节点 and 医疗保障: pension nodes and medical credit.
import { type Amount, change, endpoint, type PageOf, posted } from './endpoint'

/** A node is a share in the pension dividends; purchases bring nodes and medical credit. */
export const NodeStatus = { pending: 0, valid: 1 } as const

/** A change of nodes, dividends or medical credit. */
export interface NodeRecord {
  desc: string
  created_at: string
  /** The day on which a pending record becomes valid, or a valid one ends. */
  expire_date?: string
  /** A `NodeStatus`. */
  status: number
  node?: Amount
  money?: Amount
  score?: Amount
}

export interface PensionApplication {
  name: string
  /** "1960-5-3". */
  birthday: string
  phone: string
  address: string
  id_card: string
  id_card_front: string
  id_card_back: string
  id_card_hold: string
}

export interface SentPensionApplication extends PensionApplication {
  /** A `ReviewStatus`. */
  status: number
  reason?: string
  created_at: string
}

const node = (entry: string) => `plugin/old_age_node/api/node/${entry}`

type NodeList = { page: number; limit: number }

export const pensionApi = {
  info: endpoint<void, { info?: { valid_node: Amount; wait_node: Amount; bonus_price: Amount; is_apply?: number } }>(
    node('info'),
  ),
  log: endpoint<NodeList, PageOf<NodeRecord>>(node('log-list')),
  dividends: endpoint<NodeList, PageOf<NodeRecord>>(node('price-list')),
  apply: change<PensionApplication>(node('apply')),
  /** Empty when the member hasn't applied. */
  application: endpoint<void, SentPensionApplication | [] | undefined>(node('my-apply')),
  medicalSecurity: posted<NodeList, PageOf<NodeRecord> & { info: { total_amount: Amount; valid_amount: Amount } }>(
    'api/user/medical-amount-log',
  ),
}
