import { groupDrawApi } from '@/server/group-draw'
import { orderApi } from '@/server/order'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { promotion, rewardQuota } from './group/programmes'

const programme = () => import('@/families/ProgrammePage.vue')

/** 幸运拼团: a group of members pays, and a draw decides who gets the goods. */
export const groupPages = {
  'plugins/luckyGroup/index/index': page(
    { title: '首页', titleBar: '#DB0505' },
    () => import('./group/MemberHomePage.vue'),
  ),
  'plugins/luckyGroup/group/index': page(
    { title: '幸运拼团', titleBar: '#DB0505' },
    () => import('./group/DrawZonePage.vue'),
  ),
  'plugins/luckyGroup/group/clouds_list': page(
    { title: '幸运拼团', titleBar: '#DB0505', clientTexts: ['title'] },
    () => import('./group/CategoryPage.vue'),
  ),
  'plugins/luckyGroup/group/specialZone': page({ title: '专区' }, () => import('./group/SpecialZonePage.vue')),
  'plugins/luckyGroup/group/rule': page({ title: '描述' }, () => import('@/families/TextPage.vue'), {
    load: async () => [{ html: (await askMall(groupDrawApi.rules)).desc }],
  }),
  'plugins/luckyGroup/group/detail': page(
    { title: '活动详情', titleBar: '#DB0505' },
    () => import('./group/DrawActivityPage.vue'),
  ),
  'plugins/luckyGroup/group/log': page({ title: '记录', titleBar: '#DB0505' }, () => import('./group/LogPage.vue')),
  'plugins/luckyGroup/product/detail': page(
    { title: '商品详情', titleBar: 'own', linkTexts: ['scene', 'sign'] },
    () => import('./group/DrawGoodsPage.vue'),
  ),
  'plugins/luckyGroup/order/confirm': page(
    { title: '提交订单', linkTexts: ['sign'] },
    () => import('@/families/OrderForm.vue'),
    {
      preview: fields => askMall(orderApi.preview, fields),
      async submit(fields, { attendType: attend_type = '', activityId: activity_id = '' }, settle) {
        const { token, queue_id } = await settle(groupDrawApi.submit, { ...fields, attend_type, activity_id })
        return ['plugins/luckyGroup/order/pay', { token, queue_id }]
      },
      orders: 'plugins/luckyGroup/order/list',
    },
  ),
  'plugins/luckyGroup/order/pay': page(
    { title: '提交订单', branded: true, linkTexts: ['token'] },
    () => import('./group/DrawPayPage.vue'),
  ),
  'plugins/luckyGroup/order/list': page({ title: '列表' }, () => import('./group/DrawOrdersPage.vue')),
  'plugins/luckyGroup/order/detail': page(
    { title: '订单详情', titleBar: '#DB0505' },
    () => import('./group/DrawOrderPage.vue'),
  ),
  'plugins/luckyGroup/bonusPools/bonusPools': page({ titleBar: '#EA5735' }, () => import('./group/BonusPoolPage.vue')),
  'plugins/luckyGroup/bonusPools/index': page(
    { title: '排行榜', titleBar: '#DB0505' },
    () => import('./group/RankingPage.vue'),
  ),
  'plugins/luckyGroup/bonusPools/past_bouns': page(
    { title: '往期奖金', titleBar: '#DB0505' },
    () => import('./group/PastBonusesPage.vue'),
  ),
  'plugins/luckyGroup/shouyi/index': page(
    { title: '我的收益', titleBar: '#DB0505' },
    () => import('./group/DrawIncomePage.vue'),
  ),
  'plugins/luckyGroup/tuiguang/index': page({ title: '推广统计', titleBar: '#DB0505' }, programme, promotion),
  'plugins4/lurv/index': page(
    { title: '推广中心', titleBar: 'theme', branded: true },
    () => import('./group/RewardQuotaPage.vue'),
  ),
  'plugins4/lurv/reward-details': page({ title: '奖励明细', titleBar: 'theme', branded: true }, programme, rewardQuota),
  'plugins4/tbk/pay-result': page(
    {
      title: '支付完成',
      titleBar: '#BC0100',
      linkTexts: ['order_sn'],
      // Members also send this address to friends, who see the activities instead.
      proof: 'plugins/luckyGroup/group/index',
    },
    () => import('./group/DrawPaidPage.vue'),
  ),
  'plugins4/tbk/group-details': page({ titleBar: '#BC0100' }, () => import('./group/DrawOutcomePage.vue')),
  'plugins4/tbk/group-record': page(
    { title: '记录', titleBar: '#DB0505' },
    () => import('./group/DrawRecordsPage.vue'),
  ),
  'plugins4/tbk/publicity': page({ title: '拼中公示', titleBar: '#BC0100' }, () => import('./group/PublicityPage.vue')),
  'plugins4/tbk/bank-card-list': page({ title: '银行卡', titleBar: '#BC0100' }, () => import('./group/CardsPage.vue')),
  'plugins4/tbk/add-cards': page({ titleBar: '#BC0100' }, () => import('./group/PayoutCardPage.vue')),
} satisfies PageTable
