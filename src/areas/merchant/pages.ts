import { merchant } from '@/server/merchant'
import { get } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'mch/merchant/business/login': page({ title: '商家登录' }, () => import('./business/LoginPage.vue')),
  'mch/merchant/business/index': page({ title: '入驻商' }, () => import('./business/HomePage.vue')),
  'mch/merchant/business/changePassword': page({ title: '修改密码' }, () => import('./business/PasswordPage.vue')),
  'mch/merchant/business/agreement': page({ title: '入驻协议' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ plain: (await get(merchant.mchSetting)).setting?.desc }],
  }),
  'mch/merchant/business/apply': page(
    { title: '成为入驻商家', texts: ['edit'] },
    () => import('./business/ApplyPage.vue'),
  ),
  'mch/merchant/business/submitState': page(
    { title: '成为入驻商家', texts: ['first'] },
    () => import('./business/StatePage.vue'),
  ),
  'mch/merchant/business/storeAdmin': page({ title: '店铺管理' }, () => import('./business/SettingsPage.vue')),
  'mch/merchant/business/goodAdmin': page(
    { title: '商品管理', refresh: true },
    () => import('./business/GoodsPage.vue'),
  ),
  'mch/merchant/business/addStock': page({ title: '商品管理' }, () => import('./business/StockPage.vue')),
} satisfies PageTable
