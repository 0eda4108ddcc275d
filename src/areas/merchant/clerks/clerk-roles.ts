import { clerkApi, type ClerkName, type ClerkRecord, type Redemption, RedemptionType } from '@/server/clerk'
import type { PageOf } from '@/server/endpoint'
import { storeApi } from '@/server/store'
import { askMall, Refused } from '@/session/request'
import { readEach } from '@/shared/requests/as-rows'
import { must } from '@/shared/requests/use-action'
import { dateFormat } from '@/shared/texts/time'
import type { PagePath } from '@/shell/page-path'
import { stored } from '@/shell/storage'

/** Set while the member is logged in as a clerk on this phone. */
export const clerkId = stored<number | string>('check_id')

/** What the clerks' pages need. The mall has two kinds of clerks: its own, and those of local stores. */
export interface ClerkRole {
  login: (clerk: ClerkName) => Promise<{ check_id: number | string }>
  loginPage: PagePath
  homePage: PagePath
  /** The page on which codes are entered. */
  codePage: PagePath
  /** The caption of the button to `codePage`. */
  button: string
  /** Above the redeemed codes. */
  heading: string
  tabs: readonly { name: string; ask: (page: number) => Promise<ClerkRecord & PageOf<Redemption>> }[]
  /** Skips the login when the clerk is logged in already, and shows a way to log out. */
  staysLoggedIn?: boolean
  /** The message for members who aren't clerks, before the login page opens. */
  noClerkText?: string
}

/** The position of the electronic coupons in the tabs of `mallClerk`. */
export const E_COUPON_TAB = 1

export const mallClerk: ClerkRole = {
  login: clerk => askMall(clerkApi.login, clerk, { loading: true }),
  loginPage: 'mch/verifier/login',
  homePage: 'mch/verifier/index',
  codePage: 'mch/verifier/scanCode',
  button: '核销',
  heading: '核销明细',
  tabs: [
    { name: '订单', ask: page => askMall(clerkApi.info, { page, from: RedemptionType.orders }) },
    { name: '电子券', ask: page => askMall(clerkApi.info, { page, from: RedemptionType.eCoupons }) },
  ],
  staysLoggedIn: true,
}

const noClerkText = '请先绑定核销员身份！'

/** The code with which the mall refuses members who aren't clerks. */
const NO_CLERK = 1

function explainRefusal(error: unknown) {
  must(!(error instanceof Refused && error.code === NO_CLERK), noClerkText)
  throw error
}

export const storeClerk: ClerkRole = {
  login: clerk => askMall(storeApi.registerClerk, clerk, { loading: true }),
  loginPage: 'mch/o2o/review/index',
  homePage: 'mch/o2o/review/review_info',
  codePage: 'mch/o2o/review/write_off',
  button: '核销订单',
  heading: '核销记录',
  tabs: [
    {
      name: '订单',
      async ask(page) {
        if (page === 1) await askMall(storeApi.clerkState).catch(explainRefusal)
        const reply = await askMall(storeApi.clerkRecord, { page })
        const list = readEach(reply.list, ({ order, check_time }) => ({
          order_no: order.order_no,
          order_money: order.total_pay_price,
          check_time: dateFormat(check_time),
        }))
        // Some malls send the avatar beside `check_data`, not in it.
        return { ...reply, check_data: { avatar_url: reply.avatar_url, ...reply.check_data }, list }
      },
    },
  ],
  noClerkText,
}

/** Where a clerk of the mall can check whether a code was redeemed. */
export const proof = { name: '核销记录', page: mallClerk.homePage, replacesPage: true } as const
