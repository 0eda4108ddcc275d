import type { LedgerPage } from '@/families/Ledger.vue'
import { storeBonusApi } from '@/server/store-bonus'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { asRows } from '@/shared/requests/as-rows'
import { unlessMissing } from '@/shared/texts/unless-missing'
import { DIRECT_STORES_INDEX, figureAt } from './figures'
import type { Table } from './TablePage.vue'

/** The mall's `search_date_type` for seven days. */
const SEVEN_DAYS = 1

/** All days of a figure's period. */
export const days: Table = {
  title: ({ index }) => figureAt(index)?.title ?? '数据详情',
  heads: ({ index }) => ['日期', figureAt(index)?.valueName ?? ''],
  async ask({ index, search_date_type = SEVEN_DAYS }) {
    const figure = figureAt(index)
    if (!figure) return { list: [] }
    const { time, total, list } = await askMall(figure.ask, { search_date_type }, { loading: true })
    const isMoney = figure.valueField !== 'count'
    return {
      list: (list ?? []).map(day => [day.date, day[figure.valueField] ?? 0]),
      page_count: 1,
      time,
      total: isMoney ? `¥${total || 0}` : total || 0,
    }
  },
}

const isDirect = (index: string | undefined) => Number(index) === DIRECT_STORES_INDEX

/** Stores recommended by the member, or by the member's recommended stores. */
export const recommendedStores: Table = {
  title: ({ index }) => (isDirect(index) ? '服务店铺A总数' : '服务店铺B总数'),
  heads: () => ['日期', '代理商名称'],
  async ask({ index }, page) {
    const reply = await askMall(storeBonusApi.recommendedStores, { page, indirect: isDirect(index) ? 0 : 1 })
    return { ...asRows(reply, ({ created_at, name }) => [created_at, name] as const), total: reply.count || 0 }
  },
}

/** Sample data: no mall feeds this page. */
export const sampleStores: Table = {
  heads: () => ['服务门店', '营业额', '佣金'],
  ask: async () => ({
    list: ['A:示例门店一', 'A:示例门店二'].map(name => [name, '¥1000', '¥20']),
    page_count: 1,
  }),
}

/** The page of the store's settled commissions. */
export const earnings = {
  empty: '暂无收益',
  style: '--gain: var(--theme)',
  async ask(page: number): Promise<LedgerPage> {
    const reply = await askMall(storeBonusApi.commissions, { page })
    return {
      ...asLines(reply, ({ id, type_msg, desc, created_at, money }) => ({
        id,
        title: type_msg,
        notes: [...(desc ? [`说明：${desc}`] : []), created_at],
        amount: unlessMissing`+${money}`,
        gain: true,
      })),
      figures: [{ name: '服务店铺累计收益', value: `¥${reply.total_income || 0}` }],
    }
  },
}
