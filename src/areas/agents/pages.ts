import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { areaPages } from './area-pages'
import { bonusDealer, dealer, education } from './programmes/dealers'
import { shareholder, storeShareholder } from './programmes/shareholders'

const programme = () => import('@/families/ProgrammePage.vue')
const rights = () => import('@/families/RightsPage.vue')

export default {
  ...areaPages,
  'plugins/extensions/dealer/index': page({ title: '经销商中心' }, programme, dealer.centre),
  'plugins/extensions/dealer/agency': page({ title: '我的代理' }, programme, dealer.team),
  'plugins/extensions/dealer/interests/index': page({ title: '权益中心' }, rights, dealer.rights),
  'plugins2/merchants-bonus/dealer/index': page({ title: '招商中心' }, programme, bonusDealer.centre),
  'plugins2/merchants-bonus/dealer/agency': page({ title: '我的代理' }, programme, bonusDealer.team),
  'plugins2/merchants-bonus/dealer/interests/index': page({ title: '权益中心' }, rights, bonusDealer.rights),
  'plugins2/tovrel/education/index': page({ title: '团队教育奖' }, programme, education.centre),
  'plugins2/tovrel/education/agency': page({ title: '我的代理' }, programme, education.team),
  'plugins2/tovrel/education/interests/index': page({ title: '权益中心' }, rights, education.rights),
  'plugins/extensions/partner/index': page({ title: '股东分红' }, programme, shareholder.centre),
  'plugins/extensions/partner/agency': page({ title: '我的团队' }, programme, shareholder.team),
  'plugins/extensions/partner/interests': page({ title: '权益中心' }, rights, shareholder.rights),
  'plugins2/merchants-bonus/partner/index': page({ title: '门店股东分红' }, programme, storeShareholder.centre),
  'plugins2/merchants-bonus/partner/agency': page({ title: '我的团队' }, programme, storeShareholder.team),
  'plugins2/merchants-bonus/partner/interests': page({ title: '权益中心' }, rights, storeShareholder.rights),
} satisfies PageTable
