import { contestApi } from '@/server/contest'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

/** Contests between members, and between teams of them. */
export const contestPages = {
  'plugins/pk/index': page({ title: 'PK排行榜', titleBar: '#EE463A' }, () => import('./contests/ContestsPage.vue')),
  'plugins2/pk/personalPk': page(
    { title: '个人PK', pullToRefresh: true, clientTexts: ['name'] },
    () => import('./contests/SignUpPage.vue'),
  ),
  'plugins2/pk/registerLeader': page(
    { title: '报名战队长', pullToRefresh: true, linkTexts: ['type'] },
    () => import('./contests/TeamFormPage.vue'),
  ),
  'plugins2/pk/pay': page({ title: '去支付', clientTexts: ['createData'] }, () => import('./contests/FeePage.vue')),
  'plugins2/pk/payResult': page(
    { title: '支付结果', clientTexts: ['status', 'createData'] },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: ({ status, mine, createData }) => ({
        ...(({ 1: { icon: 'done', title: '支付成功' }, 0: { icon: 'failed', title: '支付失败' } } as const)[
          status ?? ''
        ] ?? ({ icon: 'wait', title: '请在活动首页查看报名结果' } as const)),
        buttons: [
          ...(createData ? [{ name: '重新支付', to: 'plugins2/pk/pay' as const, query: { createData, mine } }] : []),
          { name: '返回首页', to: 'plugins/pk/index' },
        ],
      }),
    },
  ),
  'plugins2/pk/rule': page({ title: '规则协议', linkTexts: ['type'] }, () => import('@/families/TextPage.vue'), {
    async load({ type }) {
      const head = { person: '个人PK规则', team: '战队PK规则' }[type ?? '']
      const html = head && (await askMall(contestApi.rules))?.[type as 'person' | 'team']
      return [html ? { head, html } : { head, plain: '无需条件' }]
    },
  }),
  'plugins2/pk/detailed': page(
    { title: 'PK成绩明细', pullToRefresh: true },
    () => import('./contests/ResultsPage.vue'),
  ),
  'plugins2/pk/teamDetailed': page({ title: '战队明细', pullToRefresh: true }, () => import('./contests/TeamPage.vue')),
  'plugins2/pk/toHelp': page(
    { title: '我要助力', background: '#E9423A', linkTexts: ['pk_help_name', 'pk_help_img'] },
    () => import('./contests/ContestHelpPage.vue'),
  ),
  'plugins2/pk/myJoin': page(
    { title: '我要加入', background: '#E9423A', linkTexts: ['pk_team_name'] },
    () => import('./contests/JoinTeamPage.vue'),
  ),
  'plugins2/pk/nextActivityPk': page({ title: '下期战队活动' }, () => import('./contests/SampleContestPage.vue')),
} satisfies PageTable
