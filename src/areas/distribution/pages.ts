import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { conditions, rewardBasis } from './achievements'
import { aiGroupIncome, points, rebuy, rights, subsidy, team } from './rewards'
import { withdrawal, withdrawals } from './withdrawals'

const programmePage = () => import('@/families/ProgrammePage.vue')
const rightsPage = () => import('@/families/RightsPage.vue')

export default {
  'plugins/extensions/index': page(
    { title: '推广中心', branded: true, pullToRefresh: true },
    () => import('./PromotionPage.vue'),
  ),
  'plugins/extensions/distribution/index': page(
    { title: '分销分红', branded: true, pullToRefresh: true, linkTexts: ['sign'], clientTexts: ['title'] },
    () => import('./DistributionPage.vue'),
  ),
  'plugins/extensions/course/distribution': page(
    { title: '课程分销', branded: true, pullToRefresh: true, linkTexts: ['sign'] },
    () => import('./DistributionPage.vue'),
    { showsCourses: true },
  ),
  'plugins/extensions/distribution/rebuy': page(
    { title: '复购奖励', titleBar: '#BC0100', pullToRefresh: true },
    programmePage,
    rebuy,
  ),
  'plugins/extensions/distribution/subsidy': page(
    { title: '补贴奖励', titleBar: '#BC0100', pullToRefresh: true },
    programmePage,
    subsidy,
  ),
  'plugins/extensions/distribution/team': page(
    { title: '团队奖励', titleBar: '#BC0100', pullToRefresh: true },
    programmePage,
    team,
  ),
  'plugins/extensions/distribution/rights': page(
    { title: '权益中心', branded: true, pullToRefresh: true },
    rightsPage,
    rights,
  ),
  'plugins/extensions/cash/edit': page({ title: '提现' }, () => import('@/families/WithdrawalForm.vue'), withdrawal),
  'plugins/extensions/cash/details': page({ title: '提现明细', branded: true }, programmePage, withdrawals),
  'plugins/extensions/income/income': page({ title: '收益明细' }, () => import('./IncomePage.vue')),
  'plugins/extensions/score/score': page({ title: '积分宝', branded: true }, programmePage, points),
  'plugins/extensions/intelligentGroup/index': page(
    { title: 'AI智能拼团', titleBar: 'theme' },
    programmePage,
    aiGroupIncome,
  ),
  'plugins/extensions/poster': page({ title: '分销海报' }, () => import('./MemberPosterPage.vue')),
  'plugins/extensions/team/index': page(
    { title: '我的客户', branded: true },
    () => import('./customers/CustomersPage.vue'),
  ),
  'plugins/extensions/team/new-today': page(
    { title: '今日新增', branded: true },
    () => import('./customers/NewTodayPage.vue'),
  ),
  'plugins/extensions/team/member-details': page(
    { title: '会员详情', branded: true },
    () => import('./customers/CustomerPage.vue'),
  ),
  'plugins/extensions/operation_data/index': page({ title: '运营数据' }, () => import('./customers/RankingsPage.vue')),
  'plugins/achievement/index': page(
    { title: '业绩奖励', branded: 'pictureOnly', pullToRefresh: true },
    () => import('./AchievementPage.vue'),
  ),
  'plugins/achievement/myTeam': page(
    { title: '我的团队', pullToRefresh: true, proof: 'plugins/achievement/index' },
    programmePage,
    rewardBasis,
  ),
  'plugins/achievement/rightsCenter': page({ title: '权益中心', pullToRefresh: true }, rightsPage, conditions),
} satisfies PageTable
