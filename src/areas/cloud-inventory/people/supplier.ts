import type { Details } from '@/families/DetailsPage.vue'
import { cloudInventoryApi } from '@/server/cloud-inventory'
import { askMall } from '@/session/request'
import { avatarOf } from '@/shared/texts/avatar'

/** Loads the agent that the member buys from. */
export async function loadSupplier(): Promise<Details[]> {
  const { avatar_url, user_id, nickname, mobile, level_name } = await askMall(cloudInventoryApi.supplier)
  return [
    {
      picture: avatar_url,
      facts: [
        ...(avatar_url ? [] : [{ name: '头像', value: '暂无' }]),
        // A blank keeps the line of a missing value.
        { name: 'ID', value: user_id ?? ' ' },
        { name: '用户名称', value: nickname ?? ' ' },
        { name: '手机号码', value: mobile || '暂无' },
        { name: '经销商级别', value: level_name || '暂无' },
      ],
    },
  ]
}

const task = {
  facts: [
    { name: '代理商品', value: '示例商品' },
    { name: '起止时间', value: '2023-01-01 至 2023-12-31' },
    { name: '总任务量', value: '1000（已完成100）' },
  ],
}

/** Sample data of an agent with sales tasks: no mall feeds this page. */
export const agentSample = async (): Promise<Details[]> => [
  {
    picture: avatarOf(''),
    facts: [
      { name: 'ID', value: '0001' },
      { name: '代理姓名', value: '示例代理' },
      { name: '手机号码', value: '100 0000 0000' },
      { name: '地址', value: '示例省示例市' },
    ],
  },
  task,
  task,
  task,
]
