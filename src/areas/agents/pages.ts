import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaAgentPages } from './area-agent-pages'
import { bonusDealer, dealer, education } from './programmes/dealers'
import { sampleIncome } from './programmes/samples/income'
import { shareholder, storeShareholder } from './programmes/shareholders'
import { achievement, customers } from './programmes/team-orders'
import { exchanges, income, points, promotion, purchases } from './scores/logs'
import { storePages } from './store-pages'

const programmePage = () => import('@/families/ProgrammePage.vue')
const rightsPage = () => import('@/families/RightsPage.vue')
const activationPage = () => import('./programmes/samples/ActivatePage.vue')
const codesPage = () => import('./programmes/samples/CodesPage.vue')

export default {
  ...areaAgentPages,
  ...storePages,
  'plugins/extensions/dealer/index': page(
    { title: '经销商中心', branded: true, clientTexts: ['title'] },
    programmePage,
    dealer.centre,
  ),
  'plugins/extensions/dealer/agency': page(
    { title: '我的团队', branded: true, clientTexts: ['title'] },
    programmePage,
    dealer.team,
  ),
  'plugins/extensions/dealer/interests/index': page({ title: '权益中心', branded: true }, rightsPage, dealer.rights),
  'plugins2/merchants-bonus/dealer/index': page(
    { title: '招商中心', branded: true, clientTexts: ['name'] },
    programmePage,
    bonusDealer.centre,
  ),
  'plugins2/merchants-bonus/dealer/agency': page(
    { title: '我的团队', branded: true, clientTexts: ['title'] },
    programmePage,
    bonusDealer.team,
  ),
  'plugins2/merchants-bonus/dealer/interests/index': page(
    { title: '权益中心', branded: true },
    rightsPage,
    bonusDealer.rights,
  ),
  'plugins2/tovrel/education/index': page({ title: '团队教育奖', branded: true }, programmePage, education.centre),
  'plugins2/tovrel/education/agency': page(
    { title: '我的团队', branded: true, clientTexts: ['title'] },
    programmePage,
    education.team,
  ),
  'plugins2/tovrel/education/interests/index': page({ title: '权益中心', branded: true }, rightsPage, education.rights),
  'plugins/extensions/partner/index': page({ title: '股东分红', branded: true }, programmePage, shareholder.centre),
  'plugins/extensions/partner/agency': page({ title: '我的团队', branded: true }, programmePage, shareholder.team),
  'plugins/extensions/partner/interests': page({ title: '权益中心', branded: true }, rightsPage, shareholder.rights),
  'plugins2/merchants-bonus/partner/index': page(
    { title: '股东分红', branded: true },
    programmePage,
    storeShareholder.centre,
  ),
  'plugins2/merchants-bonus/partner/agency': page(
    { title: '我的团队', branded: true },
    programmePage,
    storeShareholder.team,
  ),
  'plugins2/merchants-bonus/partner/interests': page(
    { title: '权益中心', branded: true },
    rightsPage,
    storeShareholder.rights,
  ),
  'mch/pro_wisdom/index': page({ title: '智赋分销' }, () => import('./scores/ScoreCentrePage.vue')),
  'mch/pro_wisdom/change_level/index': page({ title: '兑换等级' }, () => import('./scores/LevelPage.vue')),
  'mch/pro_wisdom/record/index': page({ title: '兑换记录' }, programmePage, exchanges),
  'mch/pro_wisdom/score/index': page({ title: '自购分值记录' }, programmePage, purchases),
  'mch/pro_wisdom/integral/index': page({ title: '积分记录' }, programmePage, points),
  'mch/pro_wisdom/myIncome/index': page({ title: '我的收益' }, programmePage, income),
  'mch/pro_wisdom/promote/index': page({ title: '推广统计' }, programmePage, promotion),
  'plugins2/tovrel/education/achievement': page({ title: '业绩查询', branded: true }, programmePage, achievement),
  'plugins/extensions/dealer/team': page({ title: '我的团队', titleBar: '#BC0100' }, programmePage, customers),
  'plugins2/merchants-bonus/dealer/team': page({ title: '我的团队', titleBar: '#BC0100' }, programmePage, customers),
  'plugins2/tovrel/education/team': page({ title: '我的团队', titleBar: '#BC0100' }, programmePage, customers),

  // Sample pages without links to them.
  'plugins/extensions/partner/income': page({ title: '我的收益', titleBar: '#BC0100' }, programmePage, sampleIncome),
  'plugins2/merchants-bonus/partner/income': page(
    { title: '我的收益', titleBar: '#BC0100' },
    programmePage,
    sampleIncome,
  ),
  'plugins/extensions/dealer/interests/activation': page({ title: '我要激活' }, activationPage),
  'plugins2/merchants-bonus/dealer/interests/activation': page({ title: '我要激活' }, activationPage),
  'plugins2/tovrel/education/interests/activation': page({ title: '我要激活' }, activationPage),
  'plugins/extensions/dealer/interests/activation-code-list': page({ title: '我的激活码' }, codesPage),
  'plugins2/merchants-bonus/dealer/interests/activation-code-list': page({ title: '我的激活码' }, codesPage),
  'plugins2/tovrel/education/interests/activation-code-list': page({ title: '我的激活码' }, codesPage),
} satisfies PageTable
