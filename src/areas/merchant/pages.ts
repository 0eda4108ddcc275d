import { merchantApi } from '@/server/merchant'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { account, payouts, withdrawal } from './business/money'
import { returnAddress } from './business/return-address'
import shopPages from './shop-pages'

export default {
  ...shopPages,
  'mch/merchant/business/login': page({ title: '商家登录' }, () => import('./business/DeskLoginPage.vue')),
  'mch/merchant/business/index': page({ title: '入驻商' }, () => import('./business/DeskHomePage.vue')),
  'mch/merchant/business/changePassword': page(
    { title: '修改密码', accent: '#DB0505' },
    () => import('./business/PasswordPage.vue'),
  ),
  'mch/merchant/business/agreement': page({ title: '入驻协议' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ plain: (await askMall(merchantApi.settings)).setting?.desc }],
  }),
  'mch/merchant/business/apply': page(
    { title: '成为入驻商家', accent: '#DB0505', linkTexts: ['edit'] },
    () => import('./business/ShopApplicationPage.vue'),
  ),
  'mch/merchant/business/submitState': page({ title: '成为入驻商家' }, () => import('./business/StatePage.vue')),
  'mch/merchant/business/storeAdmin': page({ title: '店铺管理' }, () => import('./business/ShopSettingsPage.vue')),
  'mch/merchant/business/goodAdmin': page(
    { title: '商品管理', pullToRefresh: true },
    () => import('./business/DeskGoodsPage.vue'),
  ),
  'mch/merchant/business/addStock': page({ title: '商品管理' }, () => import('./business/StockPage.vue')),
  'mch/merchant/business/orderList': page(
    { title: '订单列表', pullToRefresh: true },
    () => import('./business/DeskOrdersPage.vue'),
  ),
  'mch/merchant/business/orderDetail': page({ title: '订单详情' }, () => import('./business/DeskOrderPage.vue')),
  'mch/merchant/business/refundDetail': page({ title: '售后详情' }, () => import('./business/DeskRefundPage.vue')),
  'mch/merchant/business/sendGood': page({ title: '发货' }, () => import('./business/ShippingPage.vue')),
  'mch/merchant/business/addressList': page({ title: '退货地址' }, () => import('./business/ReturnAddressesPage.vue')),
  'mch/merchant/business/editAddress': page(
    { title: '编辑地址' },
    () => import('@/families/AddressForm.vue'),
    returnAddress,
  ),
  'mch/merchant/business/balance': page({ title: '资产' }, () => import('./business/AssetsPage.vue')),
  'mch/merchant/business/balanceRecord': page({ title: '收支记录' }, () => import('@/families/Ledger.vue'), account),
  'mch/merchant/business/cashRecord': page({ title: '提现记录' }, () => import('@/families/Ledger.vue'), payouts),
  'mch/merchant/business/cash': page({ title: '提现' }, () => import('@/families/WithdrawalForm.vue'), withdrawal),
  'mch/merchant/business/cashSuccess': page(
    { title: '提现', proof: 'mch/merchant/business/cashRecord' },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => ({
        icon: 'done',
        title: '提交成功',
        buttons: [{ name: '返回首页', to: 'mch/merchant/business/index', by: 'push' }],
      }),
    },
  ),
} satisfies PageTable
