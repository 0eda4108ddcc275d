import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaPages } from './area-pages'
import { storePages } from './store-pages'
import { bonusDealer, dealer, education } from './programmes/dealers'
import { sampleIncome } from './programmes/samples/income'
import { shareholder, storeShareholder } from './programmes/shareholders'
import { achievement, customers } from './programmes/team-orders'
import { exchanges, income, points, promotion, purchases } from './scores/logs'

const programme = () => import('@/families/ProgrammePage.vue')
const rights = () => import('@/families/RightsPage.vue')
const activation = () => import('./programmes/samples/ActivatePage.vue')
const codes = () => import('./programmes/samples/CodesPage.vue')

export default {
  ...areaPages,
  ...storePages,
  'plugins/extensions/dealer/index': page(
    { title: '经销商中心', branded: true, own: ['title'] },
    programme,
    dealer.centre,
  ),
  'plugins/extensions/dealer/agency': page(
    { title: '我的团队', branded: true, own: ['title'] },
    programme,
    dealer.team,
  ),
  'plugins/extensions/dealer/interests/index': page({ title: '权益中心', branded: true }, rights, dealer.rights),
  'plugins2/merchants-bonus/dealer/index': page(
    { title: '招商中心', branded: true, own: ['name'] },
    programme,
    bonusDealer.centre,
  ),
  'plugins2/merchants-bonus/dealer/agency': page(
    { title: '我的团队', branded: true, own: ['title'] },
    programme,
    bonusDealer.team,
  ),
  'plugins2/merchants-bonus/dealer/interests/index': page(
    { title: '权益中心', branded: true },
    rights,
    bonusDealer.rights,
  ),
  'plugins2/tovrel/education/index': page({ title: '团队教育奖', branded: true }, programme, education.centre),
  'plugins2/tovrel/education/agency': page(
    { title: '我的团队', branded: true, own: ['title'] },
    programme,
    education.team,
  ),
  'plugins2/tovrel/education/interests/index': page({ title: '权益中心', branded: true }, rights, education.rights),
  'plugins/extensions/partner/index': page({ title: '股东分红', branded: true }, programme, shareholder.centre),
  'plugins/extensions/partner/agency': page({ title: '我的团队', branded: true }, programme, shareholder.team),
  'plugins/extensions/partner/interests': page({ title: '权益中心', branded: true }, rights, shareholder.rights),
  'plugins2/merchants-bonus/partner/index': page(
    { title: '股东分红', branded: true },
    programme,
    storeShareholder.centre,
  ),
  'plugins2/merchants-bonus/partner/agency': page(
    { title: '我的团队', branded: true },
    programme,
    storeShareholder.team,
  ),
  'plugins2/merchants-bonus/partner/interests': page(
    { title: '权益中心', branded: true },
    rights,
    storeShareholder.rights,
  ),
  'mch/pro_wisdom/index': page({ title: '智赋分销' }, () => import('./scores/ScoreCentrePage.vue')),
  'mch/pro_wisdom/change_level/index': page({ title: '兑换等级' }, () => import('./scores/LevelPage.vue')),
  'mch/pro_wisdom/record/index': page({ title: '兑换记录' }, programme, exchanges),
  'mch/pro_wisdom/score/index': page({ title: '自购分值记录' }, programme, purchases),
  'mch/pro_wisdom/integral/index': page({ title: '积分记录' }, programme, points),
  'mch/pro_wisdom/myIncome/index': page({ title: '我的收益' }, programme, income),
  'mch/pro_wisdom/promote/index': page({ title: '推广统计' }, programme, promotion),
  'plugins2/tovrel/education/achievement': page({ title: '业绩查询', branded: true }, programme, achievement),
  'plugins/extensions/dealer/team': page({ title: '我的团队' }, programme, customers),
  'plugins2/merchants-bonus/dealer/team': page({ title: '我的团队' }, programme, customers),
  'plugins2/tovrel/education/team': page({ title: '我的团队' }, programme, customers),

  // Sample pages without links to them.
  'plugins/extensions/partner/income': page({ title: '我的收益' }, programme, sampleIncome),
  'plugins2/merchants-bonus/partner/income': page({ title: '我的收益' }, programme, sampleIncome),
  'plugins/extensions/dealer/interests/activation': page({ title: '我要激活' }, activation),
  'plugins2/merchants-bonus/dealer/interests/activation': page({ title: '我要激活' }, activation),
  'plugins2/tovrel/education/interests/activation': page({ title: '我要激活' }, activation),
  'plugins/extensions/dealer/interests/activation-code-list': page({ title: '我的激活码' }, codes),
  'plugins2/merchants-bonus/dealer/interests/activation-code-list': page({ title: '我的激活码' }, codes),
  'plugins2/tovrel/education/interests/activation-code-list': page({ title: '我的激活码' }, codes),
} satisfies PageTable
