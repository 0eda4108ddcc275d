import { shallowRef } from 'vue'
import type { Programme, ProgrammeTab } from '@/families/ProgrammePage.vue'
import type { Amount } from '@/server/endpoint'
import { type NodeRecord, NodeStatus, pensionApi } from '@/server/pension'
import { askMall } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import { cents } from '@/shared/texts/money'
import { unlessMissing } from '@/shared/texts/unless-missing'

const LIMIT = 10

/**
 * The amount stands where other programmes show a status. It is a number of nodes, a dividend (`money`) or medical credit
 * (`score`).
 */
const record = ({ desc, created_at, expire_date, status, node, money, score }: NodeRecord) => ({
  name: desc,
  status: unlessMissing`+${(cents(node) ? node : money) || score}`,
  statusLook: 'done' as const,
  lines: [
    ['获得时间', created_at] as const,
    ...(expire_date ? [[status === NodeStatus.pending ? '转为有效时间' : '转为无效时间', expire_date] as const] : []),
  ],
})

const tab = (name: string, entry: typeof pensionApi.log): ProgrammeTab => ({
  name,
  ask: async page => asRows(await askMall(entry, { page, limit: LIMIT }), record),
})

/** Pension nodes: purchases bring nodes, and nodes pay dividends. */
export const nodes: Programme = {
  async load() {
    const { info } = (await unlessRefused(askMall(pensionApi.info))) ?? {}
    return {
      figures: info && [
        { name: '有效期节点', value: String(info.valid_node ?? 0) },
        { name: '等待期节点', value: String(info.wait_node ?? 0) },
        { name: '累计分红收益', value: String(info.bonus_price ?? 0) },
      ],
      links: [
        { name: '我的申请', icon: 'order', to: 'plugins2/loveDonation/pension/myApply' },
        ...(info?.is_apply === 1
          ? []
          : ([{ name: '申请分红节点', icon: 'edit', to: 'plugins2/loveDonation/pension/apply' }] as const)),
      ],
      tabs: [tab('节点明细', pensionApi.log), tab('累积分红收益', pensionApi.dividends)],
    }
  },
}

/** Credit for medical care. Purchases bring it, too. */
export const medicalSecurity: Programme = {
  async load() {
    /** Each page of the list brings the newest sums. */
    const sums = shallowRef<{ total_amount: Amount; valid_amount: Amount }>()
    async function ask(page: number) {
      const reply = await askMall(pensionApi.medicalSecurity, { page, limit: LIMIT })
      sums.value = reply?.info ?? sums.value
      return asRows(reply, record)
    }
    await ask(1)
    return {
      get figures() {
        return [
          { name: '医疗保障总额度', value: String(sums.value?.total_amount ?? 0) },
          { name: '医疗保障额度', value: String(sums.value?.total_amount ?? 0) },
          { name: '有效医疗保障额度', value: String(sums.value?.valid_amount ?? 0) },
        ]
      },
      tabs: [{ name: '医疗保障明细', ask }],
    }
  },
}
