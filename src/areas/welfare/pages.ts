import { deviceApi } from '@/server/device'
import { askMall } from '@/session/request'
import { asLines } from '@/shared/ledgers/ledger-lines'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { medicalSecurity, nodes } from './pension/nodes'

const programme = () => import('@/families/ProgrammePage.vue')
const RED = { titleBar: '#DB0505' } as const

export default {
  'plugins2/loveDonation/pension/index': page({ title: '养老节点', titleBar: '#E42221' }, programme, nodes),
  'plugins2/loveDonation/pension/apply': page({ title: '申请分红节点' }, () => import('./pension/PensionFormPage.vue')),
  'plugins2/loveDonation/pension/myApply': page({ title: '我的申请' }, () => import('./pension/ApplicationPage.vue')),
  'plugins2/loveDonation/medicalSecurity/index': page(
    { title: '养老节点', titleBar: '#E42221' },
    programme,
    medicalSecurity,
  ),
  'plugins2/loveDonation/fundraisingCenter/index': page(
    { title: '爱心首页' },
    () => import('./fundraising/FundraisingPage.vue'),
  ),
  'plugins2/loveDonation/fundraisingCenter/patientDetail': page(
    { title: '爱心中心', pullToRefresh: true },
    () => import('./fundraising/RequestPage.vue'),
  ),
  'plugins2/loveDonation/fundraisingCenter/shop': page(
    { title: '爱心商城' },
    () => import('./fundraising/CharityPage.vue'),
  ),
  'plugins2/loveDonation/fundraisingCenter/raiseList': page(
    { title: '我的筹款', pullToRefresh: true },
    () => import('./fundraising/MyRequestsPage.vue'),
  ),
  'plugins2/loveDonation/fundraisingCenter/setRaise': page(
    { title: '求助说明页', pullToRefresh: true },
    () => import('./fundraising/AskHelpPage.vue'),
  ),
  'plugins2/donate/donate': page({ title: '扫码转赠', background: '#FF4241' }, () => import('./DonatePage.vue')),
  'pages/love/love': page({ title: '爱心首页', branded: true }, () => import('./LoveSamplePage.vue')),
  'vorq/index/index': page(
    { title: '我的', ...RED, linkTexts: ['device_sn'] },
    () => import('./device/DevicePage.vue'),
  ),
  'vorq/index2/index2': page({ title: '我的', ...RED }, () => import('./device/DeviceMemberPage.vue')),
  'vorq/reg/reg': page(
    { title: '会员注册', ...RED, linkTexts: ['device_sn'] },
    () => import('./device/DeviceRegisterPage.vue'),
  ),
  'vorq/uselog/uselog': page({ title: '使用记录', ...RED }, () => import('@/families/Ledger.vue'), {
    // Each use of the device is listed with the password that was typed into it.
    ask: async (next, { store_id = '' }) =>
      asLines(await askMall(deviceApi.uses, { store_id, page: next }), ({ password, created_at }) => ({
        title: password,
        notes: [created_at],
        amount: '',
      })),
  }),
} satisfies PageTable
