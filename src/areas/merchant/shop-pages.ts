import type { Outcome } from '@/families/OutcomePage.vue'
import type { Query } from '@/shell/address'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { storeClerk, mallClerk } from './clerks/clerk-roles'

const clerkLogin = () => import('./clerks/ClerkLoginPage.vue')
const clerkHome = () => import('./clerks/ClerkHomePage.vue')

/** The window of the coupon pages. */
const couponWindow = { titleBar: '#F7F7F7', pullToRefresh: true, loadMoreAt: 'end' } as const

/** Only this client's own pages bring `success`. After a link, 核销失败 could stand over a code that was redeemed. */
const redemptionOutcome = ({ success }: Query): Outcome => ({
  ...(success ? { icon: 'done', title: '核销成功' } : { icon: 'wait', title: '请在核销记录中查看结果' }),
  buttons: [{ name: '确定', to: 'mch/verifier/index' }],
})

/** Pages of merchants' shops, clerks and electronic coupons. */
export default {
  'mch/merchant/mchList': page(
    { title: '商户列表', accent: '#DB0505', pullToRefresh: true },
    () => import('./front/MerchantsPage.vue'),
  ),
  'mch/merchant/index': page({ pullToRefresh: true, clientTexts: ['name'] }, () => import('./front/ShopPage.vue')),
  'mch/merchant/cat': page({ title: '分类' }, () => import('./front/ShopCategoriesPage.vue')),
  'mch/merchant/search': page({ title: '搜索' }, () => import('./front/ShopSearchPage.vue')),

  'mch/verifier/login': page({ title: '验证身份' }, clerkLogin, { role: mallClerk }),
  'mch/verifier/index': page({ title: '核销员', titleBar: 'theme' }, clerkHome, { role: mallClerk }),
  'mch/verifier/scanCode': page({ title: '核销' }, () => import('./clerks/CodePage.vue')),
  'mch/o2o/review/index': page({ title: '验证身份' }, clerkLogin, { role: storeClerk }),
  'mch/o2o/review/review_info': page({ title: '核销员' }, clerkHome, { role: storeClerk }),
  'mch/o2o/review/write_off': page({ title: '核销' }, () => import('./clerks/PickupCodePage.vue')),
  'mch/o2o/write-off/blank': page(
    { title: '核销', linkTexts: ['scene', 'code'] },
    () => import('./clerks/ClerkRedeemPage.vue'),
  ),

  // The mall names its electronic coupons, so the page sets its title.
  'mch/e_coupon/list': page({ title: '' }, () => import('./e-coupons/ECouponsPage.vue')),
  'mch/verifier/e_coupon': page({ title: '电子券' }, () => import('./e-coupons/OwnedCouponsPage.vue')),
  'mch/e_coupon/gift': page(
    { title: '电子券赠送', ...couponWindow, clientTexts: ['item', 'name'] },
    () => import('./e-coupons/GiftPage.vue'),
  ),
  'mch/e_coupon/center': page(
    { title: '领券中心', ...couponWindow },
    () => import('./e-coupons/ECouponCentrePage.vue'),
  ),
  'mch/e_coupon/approval': page(
    { title: '订单核销', ...couponWindow, linkTexts: ['scene', 'code'] },
    () => import('./clerks/ApprovalPage.vue'),
  ),
  'mch/e_coupon/approvalSuccess': page(
    { title: '订单核销', ...couponWindow, clientTexts: ['success'] },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: redemptionOutcome,
    },
  ),
} satisfies PageTable
