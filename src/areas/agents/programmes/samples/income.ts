import type { Programme } from '@/families/ProgrammePage.vue'

const rows = Array.from({ length: 9 }, () => ({
  name: '示例会员买了女装包包',
  time: '2020-05-12 10:16',
  timeText: '',
  lines: [['', '+39.9']] as const,
}))

/** Sample data: no mall feeds this page. */
export const sampleIncome: Programme = {
  load: async () => ({
    person: { name: '示例数据', facts: ['这些金额不是你的收益'] },
    figures: [
      { name: '总金额 (元)', value: '159968.25' },
      { name: '昨日收益', value: '135.03元' },
      { name: '昨天总收益', value: '583.99元' },
      { name: '本周收益', value: '193.91元' },
      { name: '本月收益', value: '133.51元' },
    ],
    links: [{ name: '我要提现', icon: 'wallet', to: () => {} }],
    tabs: [{ name: '收益明细', ask: async () => ({ list: rows, page_count: 1 }) }],
  }),
}
