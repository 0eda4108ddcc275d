import { cloudInventoryApi } from '@/server/cloud-inventory'
import { askMall, showError } from '@/session/request'
import { asRows } from '@/shared/requests/as-rows'
import { unlessRefused } from '@/shared/requests/refusals'
import type { People } from './PeoplePage.vue'

/** The page of the members that an agent has referred. */
export const members: People = {
  figures: ({ week, month }) => [
    { name: '本周新增会员', value: week?.new_user },
    { name: '本月新增会员', value: month?.new_user },
  ],
  // The values are the mall's `is_has_mobile`: members with a phone number are VIPs.
  kinds: async () => [
    { name: 'VIP', value: 1 },
    { name: '会员', value: 0 },
  ],
  ask: async (page, keyword, kind) => {
    const is_has_mobile = kind ? 1 : 0
    const reply = await askMall(cloudInventoryApi.members, { page, limit: 10, is_has_mobile, keyword })
    return asRows(reply, row => ({
      name: row.nickname,
      picture: row.avatar_url,
      id: row.user_id,
      lines: [
        ['手机', row.mobile || '暂无'],
        ['成为代理商时间', row.inviter_at],
      ],
    }))
  },
}

/** The page of the agents that buy from an agent. */
export const wholesalers: People = {
  figures: ({ all, week, month }) => [
    { name: '累计批发商人数', value: all?.new_agent },
    { name: '本周新增批发商', value: week?.new_agent },
    { name: '本月新增批发商', value: month?.new_agent },
  ],
  kinds: async () => [
    { name: '全部批发商类型', value: '' },
    ...((await unlessRefused(askMall(cloudInventoryApi.levels), showError)) ?? [])
      .filter(({ is_use }) => is_use === 1)
      .map(({ name, level }) => ({ name, value: level })),
  ],
  ask: async (page, keyword, level) => {
    const reply = await askMall(cloudInventoryApi.wholesalers, { page, limit: 10, keyword, level })
    return asRows(reply, row => ({
      name: row.nickname,
      picture: row.avatar_url,
      id: row.user_id,
      time: [row.mobile, row.inviter_at].filter(Boolean).join(' '),
      timeText: '',
      lines: [
        ['商品总库存', row.stock_goods_count],
        ['等级', row.level_name],
      ],
    }))
  },
}
