import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { achievers } from './funds/awards'
import { fundLog, stockLog } from './funds/logs'
import { parcel, pickUps } from './goods/pick-ups'
import { agents, rights } from './older/agents'
import { income, incomeDetailSample, incomeSample, shipments } from './older/stock'
import { members, wholesalers } from './people/people'
import { agentSample, loadSupplier } from './people/supplier'

const ledgerPage = () => import('@/families/Ledger.vue')
const outcomePage = () => import('@/families/OutcomePage.vue')
const programmePage = () => import('@/families/ProgrammePage.vue')
const detailsPage = () => import('@/families/DetailsPage.vue')
const peoplePage = () => import('./people/PeoplePage.vue')
const shipmentList = () => import('./ShipmentList.vue')

export default {
  'plugins/extensions/cloudInventory/index': page(
    { title: '云库存', titleBar: 'theme', pullToRefresh: true },
    () => import('./StockCentrePage.vue'),
  ),
  'plugins/extensions/cloudInventory/myInventory/myInventory': page(
    { title: '我的库存', titleBar: 'theme', pullToRefresh: true },
    () => import('./goods/InventoryPage.vue'),
  ),
  'plugins/extensions/cloudInventory/replenish/replenish': page(
    { title: '云仓补货', titleBar: '#BC0100', accent: '#BC0100' },
    () => import('./goods/RestockPage.vue'),
  ),
  'plugins/extensions/cloudInventory/distribution/distribution': page(
    { title: '云仓配货', titleBar: 'theme' },
    () => import('./goods/HandOverPage.vue'),
  ),
  'plugins/extensions/cloudInventory/pickUpGoods/pickUpGoods': page(
    { title: '提货到线下', titleBar: 'theme' },
    () => import('./goods/PickUpPage.vue'),
  ),
  'plugins/extensions/cloudInventory/extractGoods/extractGoods': page(
    { title: '我的提货单', titleBar: 'theme' },
    shipmentList,
    pickUps,
  ),
  'plugins/extensions/cloudInventory/extractGoods/viewLogistics': page(
    { title: '查看物流', titleBar: 'theme' },
    () => import('@/families/ParcelPage.vue'),
    parcel,
  ),
  'plugins/extensions/cloudInventory/deliverySuccess/deliverySuccess': page(
    { clientTexts: ['successName', 'btnName', 'backurl'], proof: 'plugins/extensions/cloudInventory/index' },
    outcomePage,
    {
      outcome: ({ successName = '', btnName = '返回', backurl }) => ({
        icon: 'done',
        title: successName,
        // Links may leave out the first slash.
        buttons: [{ name: btnName, to: backurl ? `/${backurl.replace(/^\//, '')}` : undefined }],
      }),
    },
  ),
  'plugins/extensions/cloudInventory/inventoryDetails/inventoryDetails': page(
    { title: '库存明细', titleBar: 'theme', linkTexts: ['month'] },
    ledgerPage,
    stockLog,
  ),
  'plugins/extensions/cloudInventory/capitalDetails/capitalDetails': page(
    { title: '资金明细', titleBar: 'theme', linkTexts: ['month'] },
    ledgerPage,
    fundLog,
  ),
  'plugins/extensions/cloudInventory/balance/balance': page(
    { title: '我的资金', titleBar: 'theme' },
    () => import('./funds/FundsPage.vue'),
  ),
  'plugins/extensions/cloudInventory/myReport/myReport': page(
    { title: '我的报表', titleBar: 'theme' },
    () => import('./funds/StockReportPage.vue'),
  ),
  'plugins/extensions/cloudInventory/achievement/achievement': page(
    { title: '业绩奖励' },
    () => import('./funds/AwardsPage.vue'),
  ),
  'plugins/extensions/cloudInventory/teamAchievement/teamAchievement': page(
    { title: '我的团队业绩' },
    ledgerPage,
    achievers,
  ),
  'plugins/extensions/cloudInventory/memberManagement/memberManagement': page(
    { title: '会员管理', titleBar: 'theme' },
    peoplePage,
    members,
  ),
  'plugins/extensions/cloudInventory/wholesalerManage/wholesalerManage': page(
    { title: '批发商管理', titleBar: 'theme' },
    peoplePage,
    wholesalers,
  ),
  'plugins/extensions/cloudInventory/setIdentity/setIdentity': page(
    { title: '设定代理身份', titleBar: 'theme' },
    () => import('./people/AppointPage.vue'),
  ),
  'plugins/extensions/cloudInventory/mySuppliers/mySuppliers': page(
    { title: '我的供货商', titleBar: 'theme' },
    detailsPage,
    { load: loadSupplier },
  ),
  'plugins/extensions/cloudInventory/agencyDetails/agencyDetails': page({ title: '代理详情' }, detailsPage, {
    load: agentSample,
  }),
  'plugins/extensions/cloudInventory/memberReport/memberReport': page(
    { title: '会员报表' },
    () => import('./people/MemberReportSample.vue'),
  ),
  'plugins/extensions/cloudInventory/serviceNetwork/serviceNetwork': page(
    { title: '服务网点' },
    () => import('./people/ServicePointsSample.vue'),
  ),
  // The mall's older 云库存, with pages and records of its own.
  'plugins/repertory-cloud/index': page({ title: '云库存', branded: true }, () => import('./older/StockHomePage.vue')),
  'plugins/repertory-cloud/agency': page({ title: '我的代理', branded: true }, programmePage, agents),
  'plugins/repertory-cloud/interests': page(
    { title: '权益中心', branded: true },
    () => import('@/families/RightsPage.vue'),
    rights,
  ),
  'plugins/repertory-cloud/cargo/add': page(
    { title: '我要补货', branded: true },
    () => import('./older/OlderRestockPage.vue'),
  ),
  'plugins/repertory-cloud/cargo/list': page({ title: '发货明细' }, shipmentList, shipments),
  'plugins/repertory-cloud/success': page(
    { title: '发货成功', titleBar: '#BC0100', proof: 'plugins/repertory-cloud/cargo/list' },
    outcomePage,
    {
      outcome: () => ({ icon: 'done', title: '商品已发货完成，祝您生活愉快~' }),
    },
  ),
  'plugins/repertory-cloud/address/list': page(
    { title: '发货地址', titleBar: '#BC0100', linkTexts: ['type'] },
    () => import('./older/StockAddressesPage.vue'),
  ),
  'plugins/repertory-cloud/address/edit': page(
    { titleBar: '#BC0100', linkTexts: ['type'] },
    () => import('./older/StockAddressPage.vue'),
  ),
  'plugins/repertory-cloud/income/index': page({ title: '我的收益', branded: true }, programmePage, income),
  'plugins/repertory-cloud/income/list': page({ title: '收益明细' }, programmePage, incomeSample),
  'plugins/repertory-cloud/income/detail': page({ title: '收益详细' }, detailsPage, { load: incomeDetailSample }),
} satisfies PageTable
