import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { fundLog, stockLog } from './funds/logs'
import { parcel, pickUps } from './goods/pick-ups'

const ledger = () => import('@/families/Ledger.vue')
const outcome = () => import('@/families/OutcomePage.vue')
const shipments = () => import('./ShipmentList.vue')

export default {
  'plugins/extensions/cloudInventory/index': page(
    { title: '云库存', refresh: true },
    () => import('./StockCentrePage.vue'),
  ),
  'plugins/extensions/cloudInventory/myInventory/myInventory': page(
    { title: '我的库存', refresh: true },
    () => import('./goods/InventoryPage.vue'),
  ),
  'plugins/extensions/cloudInventory/replenish/replenish': page(
    { title: '云仓补货' },
    () => import('./goods/ReplenishPage.vue'),
  ),
  'plugins/extensions/cloudInventory/distribution/distribution': page(
    { title: '云仓配货' },
    () => import('./goods/HandOverPage.vue'),
  ),
  'plugins/extensions/cloudInventory/pickUpGoods/pickUpGoods': page(
    { title: '提货到线下' },
    () => import('./goods/PickUpPage.vue'),
  ),
  'plugins/extensions/cloudInventory/extractGoods/extractGoods': page({ title: '我的提货单' }, shipments, pickUps),
  'plugins/extensions/cloudInventory/extractGoods/viewLogistics': page(
    { title: '查看物流' },
    () => import('@/families/ParcelPage.vue'),
    parcel,
  ),
  'plugins/extensions/cloudInventory/deliverySuccess/deliverySuccess': page(
    { texts: ['successName', 'btnName', 'backurl'] },
    outcome,
    {
      outcome: ({ successName = '', btnName = '返回', backurl }) => ({
        icon: 'done',
        title: successName,
        buttons: [{ name: btnName, to: backurl ? `/${backurl.replace(/^\//, '')}` : undefined }],
      }),
    },
  ),
  'plugins/extensions/cloudInventory/inventoryDetails/inventoryDetails': page({ title: '库存明细' }, ledger, stockLog),
  'plugins/extensions/cloudInventory/capitalDetails/capitalDetails': page({ title: '资金明细' }, ledger, fundLog),
} satisfies PageTable
