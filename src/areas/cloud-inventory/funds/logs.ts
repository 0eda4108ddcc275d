import type { LedgerPage } from '@/families/Ledger.vue'
import { ChangeDirection, cloudInventoryApi } from '@/server/cloud-inventory'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'

/** `changes_type` of a change whose reason the mall sends as text. */
const EXPLAINED = 100
/** The reasons of all other changes, by `changes_type`. */
const REASONS: Record<number, string> = {
  101: '上级给自己配货',
  102: '退货退库存',
  103: '系统添加',
  104: '平台补货赠送',
  105: '购买礼包赠送',
  200: '会员买货',
  201: '给下级配货',
  202: '下级向自己补货',
  203: '自提货到线下',
  204: '系统扣减',
}
const { stockIn, stockOut } = cloudInventoryApi
/** `index` in addresses of the stock's log: goods received, or goods given away. */
export const StockLogIndex = { in: 0, out: 1 } as const
const lists = [
  { value: String(StockLogIndex.in), label: '增加库存明细' },
  { value: String(StockLogIndex.out), label: '减少库存明细' },
]

/** The page of changes of an agent's stock. */
export const stockLog = {
  choices: [
    { key: 'month', initialMonth: 'all' },
    { key: 'index', title: '请选择库存明细类型', options: lists },
  ],
  empty: '暂无数据',
  async ask(page: number, { index, goods_id = '', month = '' }: Query): Promise<LedgerPage> {
    const entry = Number(index) === StockLogIndex.out ? stockOut : stockIn
    return asLines(await askMall(entry, { page, limit: 10, goods_id, month }), row => {
      // Undefined for any other direction.
      const gain = { [ChangeDirection.in]: true, [ChangeDirection.out]: false }[row.changes_dir]
      return {
        title: `库存变动类型：${(row.changes_type === EXPLAINED ? row.text : REASONS[row.changes_type]) ?? ''}`,
        notes: [row.created_at, `商品：${row.goods_name ?? ''}`],
        amount: gain === undefined ? '' : unlessMissing`${gain ? '+' : '-'}${row.num}`,
        gain,
      }
    })
  },
} as const

/** `changes_type` of a withdrawal. */
const PAYOUT = '200'
/** The kinds of changes of an agent's funds, by `changes_type`. */
const kinds = [
  { value: '', label: '全部' },
  { value: '100', label: '会员买货平级奖' },
  { value: PAYOUT, label: '提现' },
  { value: '101', label: '会员买货越级奖' },
  { value: '102', label: '会员买货货款' },
  { value: '103', label: '补货平级奖励' },
  { value: '104', label: '补货越级奖励' },
  { value: '105', label: '补货货款' },
  { value: '106', label: '补货奖励' },
]
const income = { value: String(ChangeDirection.in), label: '收入' }
const expense = { value: String(ChangeDirection.out), label: '支出' }

/** By `is_settle`. Nothing is shown when the mall leaves it out. */
const SETTLEMENTS = ['未结算', '已结算']

/** Withdrawals are the only expenses. */
function directionsOf({ changes_type: kind }: Query) {
  if (!kind) return [income, expense]
  return kind === PAYOUT ? [expense] : [income]
}

/** The page of changes of an agent's funds. */
export const fundLog = {
  choices: [
    { key: 'changes_type', title: '请选择资金变动类型', options: kinds },
    { key: 'changes_dir', title: '请选择收支类型', options: directionsOf },
    { key: 'month', initialMonth: 'all' },
  ],
  empty: '暂无数据',
  style: '--gain: var(--theme); --loss: var(--theme); --under: var(--theme)',
  async ask(page: number, { changes_type = '', changes_dir = '', month = '' }: Query): Promise<LedgerPage> {
    const reply = await askMall(cloudInventoryApi.funds, { page, limit: 10, changes_type, changes_dir, month })
    return asLines(reply, row => {
      const gain = row.changes_dir === ChangeDirection.in
      return {
        title: `资金变动描述：${row.changes_desc ?? ''}`,
        notes: [
          dateFormat(row.updated_at, 'yyyy-MM-dd hh:mm:ss'),
          ...(row.goods_name ? [`商品：${row.goods_name}`] : []),
        ],
        amount: unlessMissing`${gain ? '+' : '-'}${row.money}`,
        gain,
        under: SETTLEMENTS[row.is_settle],
      }
    })
  },
} as const
