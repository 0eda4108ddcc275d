import type { Details } from '@/families/DetailsPage.vue'
import { chainIncomeApi, type ChainIncomeRecord, ChainIncomeType } from '@/server/chain-income'
import { askMall } from '@/session/request'
import { facts } from '@/shared/layout/FactList.vue'
import { dateFormat } from '@/shared/texts/time'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'

/** With its sign: "+12.00". */
export const amountOf = ({ type, money }: ChainIncomeRecord) =>
  unlessMissing`${type === ChainIncomeType.received ? '+' : '-'}${money}`

/** The details of one income record, with its order's number. */
export async function incomeRecord(query: Query): Promise<Details[]> {
  const record = await askMall(chainIncomeApi.detail, { id: Number(query.id) })
  const orderNo = record.orderDetail?.order?.order_no
  return [
    {
      title: [record.desc, amountOf(record)].join(' '),
      facts: facts(['订单编号', orderNo], ['入账时间', dateFormat(record.created_at)]),
    },
  ]
}
