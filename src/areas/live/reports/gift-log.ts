import { anchorApi, GiftType } from '@/server/live'
import { words } from '@/session/mall-config'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { unlessMissing } from '@/shared/texts/unless-missing'
import type { Query } from '@/shell/address'

/** The gifts that an anchor has received, in one live or in all. */
export const giftLog = async (pageNumber: number, { record_id }: Query) =>
  asLines(
    await (record_id
      ? askMall(anchorApi.giftsOfLive, { page: pageNumber, pagesize: 50, record_id })
      : askMall(anchorApi.gifts, { page: pageNumber })),
    ({ avatar_url, nickname, reward_time, name, money, type }) => ({
      title: nickname,
      picture: avatar_url,
      notes: [reward_time, `打赏${name ?? ''}`],
      amount: unlessMissing`收益${money}${type === GiftType.points ? words.points : words.balance}`,
    }),
  )
