import { clerkApi, type ClerkName, type ClerkRecord, type Redemption, RedemptionType } from '@/server/clerk'
import type { PageOf } from '@/server/endpoint'
import { storeApi } from '@/server/store'
import { get, post, Refused } from '@/session/request'
import { readEach } from '@/shared/requests/as-rows'
import { must } from '@/shared/requests/use-action'
import { dateFormat } from '@/shared/texts/time'
import type { PagePath } from '@/shell/page-path'
import { stored } from '@/shell/storage'

/** Set while the member is logged in as a clerk on this phone. */
export const checkId = stored<number | string>('check_id')

/** What clerks' pages need. The mall has two kinds of clerks: its own, and those of local stores. */
export interface ClerkPages {
  login: (who: ClerkName) => Promise<{ check_id: number | string }>
  identity: PagePath
  home: PagePath
  /** The page on which codes are entered, and the caption of the button to it. */
  codes: PagePath
  button: string
  heading: string
  tabs: readonly { name: string; ask: (page: number) => Promise<ClerkRecord & PageOf<Redemption>> }[]
  /** Skips the login when the clerk is logged in already, and shows a way to log out. */
  keeps?: boolean
  /** The message for members who aren't clerks, before the login page opens. */
  noClerk?: string
}

export const mallClerk: ClerkPages = {
  login: who => post(clerkApi.login, who, { loading: true }),
  identity: 'mch/verifier/login',
  home: 'mch/verifier/index',
  codes: 'mch/verifier/scanCode',
  button: '核销',
  heading: '核销明细',
  tabs: [
    { name: '订单', ask: page => post(clerkApi.info, { page, from: RedemptionType.orders }) },
    { name: '电子券', ask: page => post(clerkApi.info, { page, from: RedemptionType.eCoupons }) },
  ],
  keeps: true,
}

const noClerk = '请先绑定核销员身份！'

function mustBeClerk(refusal: unknown) {
  must(!(refusal instanceof Refused && refusal.code === 1), noClerk)
  throw refusal
}

export const storeClerk: ClerkPages = {
  login: who => post(storeApi.registerClerk, who, { loading: true }),
  identity: 'mch/o2o/review/index',
  home: 'mch/o2o/review/review_info',
  codes: 'mch/o2o/review/write_off',
  button: '核销订单',
  heading: '核销记录',
  tabs: [
    {
      name: '订单',
      async ask(page) {
        if (page === 1) await get(storeApi.clerkState).catch(mustBeClerk)
        const reply = await get(storeApi.clerkRecord, { page })
        const list = readEach(reply.list, ({ order, check_time }) => ({
          order_no: order.order_no,
          order_money: order.total_pay_price,
          check_time: dateFormat(check_time),
        }))
        // The avatar may stand beside `check_data` in place of in it.
        return { ...reply, check_data: { avatar_url: reply.avatar_url, ...reply.check_data }, list }
      },
    },
  ],
  noClerk,
}

/** Where a clerk can check whether a code was redeemed. */
export const proof = { name: '核销记录', page: mallClerk.home, instead: true } as const
