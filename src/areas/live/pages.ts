import { anchorApi } from '@/server/live'
import { askMall } from '@/session/request'
import { dateFormat } from '@/shared/texts/time'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { agreement } from './apply/agreement'
import { giftLog } from './reports/gift-log'

const text = () => import('@/families/TextPage.vue')
/** Pages with a full-screen picture. */
const ROOM = { titleBar: 'own', noScroll: true, background: '#111111' } as const

export default {
  'live/pages/index/index': page(
    { title: '直播首页', accent: '#DB0505', pullToRefresh: true },
    () => import('./LivesPage.vue'),
  ),
  'live/pages/share/index': page({ title: '' }, () => import('./SharePage.vue')),
  'live/pages/pull/pull': page({ title: '直播间', ...ROOM }, () => import('./room/ViewerPage.vue')),
  'live/pages/play/play': page({ title: '直播回放', ...ROOM }, () => import('./room/RecordingPage.vue')),
  'live/pages/pusher/pusher': page(
    { title: '我的直播间', ...ROOM, linkTexts: ['type'] },
    () => import('./room/AnchorPage.vue'),
  ),

  'live/pages/enter/conditions': page({ title: '成为主播' }, () => import('./apply/AnchorConditionsPage.vue')),
  'live/pages/enter/audit': page(
    { title: '审核', clientTexts: ['audit_status', 'remark'] },
    () => import('./apply/AuditPage.vue'),
  ),
  'live/pages/enter/certification': page({ title: '主播申请认证' }, () => import('./apply/CertificationPage.vue')),
  'live/pages/enter/protocol': page({ title: '主播入驻协议' }, text, { load: async () => [{ plain: agreement() }] }),

  'live/pages/center/center': page(
    { title: '个人中心', pullToRefresh: true },
    () => import('./anchor/AnchorCentrePage.vue'),
  ),
  'live/pages/anchor_info/index': page({ title: '个人信息' }, () => import('./anchor/AnchorProfilePage.vue')),
  'live/pages/anchor_info/edit': page(
    { title: '个人信息', clientTexts: ['name'] },
    () => import('./anchor/NamePage.vue'),
  ),
  'live/pages/create_live/create_live': page({ title: '创建直播' }, () => import('./notices/CreateLivePage.vue')),
  // The mall has this address, but shows nothing there.
  'live/pages/create_live/ready_live': page({ title: '' }, text, { load: async () => [] }),
  'live/pages/creatNotice/index': page({ title: '创建预告' }, () => import('./notices/NoticeFormPage.vue')),
  'live/pages/trailer/index': page({ title: '预告管理' }, () => import('./notices/NoticesPage.vue')),
  'live/pages/trailer/subscribe': page({ title: '预约直播' }, () => import('./notices/SubscribePage.vue')),
  'live/pages/liveHistory/index': page(
    { title: '历史直播', accent: '#DB0505' },
    () => import('./notices/HistoryPage.vue'),
  ),

  'live/pages/showcase/index': page(
    { title: '橱窗管理', pullToRefresh: true },
    () => import('./goods/ShowcasePage.vue'),
  ),
  'live/pages/goods/index': page(
    { title: '选货市场', pullToRefresh: true, login: 'optional', linkTexts: ['goods_id', 'type', 'model'] },
    () => import('./goods/MarketPage.vue'),
  ),
  'live/pages/live_shop/index': page({ title: '直播商品' }, () => import('./ShopSamplePage.vue')),

  'live/pages/order/orderList': page({ title: '商品订单' }, () => import('./reports/LiveOrdersPage.vue')),
  'live/pages/order/orderDetail': page({ title: '收益明细' }, () => import('./reports/LiveIncomePage.vue')),
  'live/pages/live_detail/live_detail': page({ title: '直播数据' }, () => import('./reports/LiveReportPage.vue')),
  'live/pages/fans/fans': page({ title: '粉丝管理' }, () => import('./reports/FansPage.vue')),
  'live/pages/reward/index': page({ title: '打赏记录' }, () => import('@/families/Ledger.vue'), { ask: giftLog }),
  'live/pages/bdList/index': page({ title: '榜单', accent: '#DB0505' }, () => import('./reports/SpendersPage.vue')),

  'live/pages/help/index': page({ title: '帮助中心' }, () => import('./AnchorHelpPage.vue')),
  'live/pages/help/article': page({ title: '详情' }, text, {
    load: async ({ id = '' }) => {
      const { title, content, created_at } = await askMall(anchorApi.article, { id })
      return [{ head: title, note: dateFormat(created_at), html: content }]
    },
  }),

  // Lives that are shown in the mall's mini program, inside the messaging app.
  'plugins/liveBroadcast/index': page({ title: '直播', titleBar: '#BC0100' }, () => import('./mini/MiniRoomsPage.vue')),
  'plugins/liveBroadcast/sharePage': page({ title: '', titleBar: '#BC0100' }, () => import('./mini/MiniRoomPage.vue')),
} satisfies PageTable
