import { storeApi, StoreSearch } from '@/server/store'
import { askMall } from '@/session/request'
import { chosenPlace } from '@/shared/places/chosen-place'
import { must } from '@/shared/requests/use-action'
import { formatAddress } from '@/shell/address'
import { toast } from '@/shell/feedback'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'mch/o2o/shop/index': page(
    { title: '门店', titleBar: 'own', linkTexts: ['scene'] },
    () => import('./store/StorePage.vue'),
  ),
  'mch/o2o/shop-pay/index': page({ title: '付款金额' }, () => import('./counter/AmountPage.vue')),
  // A link brings no sum, but a member who copies it to pay in another app has placed the order.
  'mch/o2o/cash/index': page({ title: '收银台', proof: 'pages/order/list' }, () => import('./counter/CounterPage.vue')),
  'mch/o2o/cart/index': page({ title: '购物车', login: 'optional' }, () => import('./cart/StoreCartPage.vue')),
  'mch/o2o/good-product/index': page({ title: '为你优选' }, () => import('./RecommendedPage.vue')),
  'mch/o2o/order/sub': page({ title: '订单详情', linkTexts: ['sign'] }, () => import('@/families/StoreOrderForm.vue')),
  'mch/o2o/order/list': page({ title: '订单列表', loadMoreAt: 'end' }, () => import('./orders/StoreOrdersPage.vue')),
  'mch/o2o/order/detail': page(
    { title: '订单详情', branded: true, linkTexts: ['type'] },
    () => import('./orders/StoreOrderPage.vue'),
  ),
  'mch/o2o/order/comment/edit': page(
    { title: '发布评价', titleBar: '#BC0100' },
    () => import('@/families/ReviewForm.vue'),
    {
      next: 'mch/o2o/order/comment/success',
    },
  ),
  'mch/o2o/order/comment/success': page(
    { title: '评价成功', titleBar: '#BC0100' },
    () => import('@/families/ReviewDone.vue'),
    {
      recommended: storeApi.recommended,
      to: 'mch/o2o/goods/index',
    },
  ),
  'mch/o2o/goods/index': page(
    { title: '商品详情', titleBar: 'own', linkTexts: ['scene', 'video', 'sign'], login: 'optional' },
    () => import('./goods/StoreGoodsPage.vue'),
  ),
  'mch/o2o/index': page({ title: 'OTO门店', titleBar: 'own' }, () => import('./finding/LocalHomePage.vue')),
  'mch/o2o/classify/classifyTwo': page(
    { title: '门店', clientTexts: ['name'] },
    () => import('./finding/CategoryStoresPage.vue'),
    {
      isPaged: true,
      addressOf: ({ id, name }) => formatAddress('mch/o2o/classify/classifyThree', { cateId: id, name }),
    },
  ),
  'mch/o2o/classify/classifyThree': page(
    { title: '门店', clientTexts: ['name'] },
    () => import('./finding/CategoryStoresPage.vue'),
    {
      addressOf: ({ id }) => formatAddress('mch/o2o/good-shop/category-store', { c_id: id }),
    },
  ),
  'mch/o2o/good-shop/index': page({ title: '优选好店' }, () => import('./finding/StoreListPage.vue'), {
    // 25 stands for an unknown position.
    load: async () => (await askMall(storeApi.nearbyStores, chosenPlace.eachCoordinateOr(25))).data?.store_list ?? [],
  }),
  'mch/o2o/good-shop/category-store': page({ title: '好店' }, () => import('./finding/StoreListPage.vue'), {
    load: async ({ c_id }) => {
      must(c_id, '暂无门店信息')
      const { data } = await askMall(storeApi.storesInCategory, { c_id, ...chosenPlace.eachCoordinateOr('') })
      if (!data?.store_list?.length) toast('暂无店铺')
      return data?.store_list ?? []
    },
  }),
  'mch/o2o/selectCity/index': page(
    { title: '搜索', clientTexts: ['currentCity'] },
    () => import('./finding/CityPage.vue'),
  ),
  'mch/o2o/search/index': page({ title: '搜索', linkTexts: ['key'] }, () => import('./finding/StoreSearchPage.vue')),
  'mch/o2o/search/search-pro': page(
    { title: '搜索', linkTexts: ['searchKey'] },
    () => import('./finding/FoundGoodsPage.vue'),
  ),
  'mch/o2o/search/search-shop': page(
    { title: '搜索', linkTexts: ['searchKey'] },
    () => import('./finding/StoreListPage.vue'),
    {
      load: async ({ searchKey = '' }) =>
        (
          await askMall(storeApi.findStores, {
            ...chosenPlace.eachCoordinateOr(''),
            type: StoreSearch.stores,
            key_word: searchKey,
          })
        ).list ?? [],
      empty: '没有搜索到有关的门店哦~',
      hasSearchBar: false,
    },
  ),
  'mch/o2o/merchant/become': page({ title: '成为商家' }, () => import('./joining/JoinPage.vue')),
  'mch/o2o/merchant/shopping': page(
    { title: '成为商家', clientTexts: ['validity_end'] },
    () => import('./joining/StoreRightsPage.vue'),
  ),
  'mch/o2o/fill-data/index': page({ title: '填写资料' }, () => import('./joining/StoreApplicationPage.vue')),
  'mch/o2o/fill-data/sub-success': page(
    { title: '提交成功', proof: 'mch/o2o/fill-data/review' },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => ({
        icon: 'done',
        title: '提交成功',
        text: '您好，您的入驻申请正在审核中，审核时间为资料提交后1-3天，请您耐心等待！',
        buttons: [
          { name: '跳转首页', to: 'pages/index/index' },
          { name: '联系客服', to: 'pages/customerService/customerService', by: 'push' },
        ],
      }),
    },
  ),
  'mch/o2o/fill-data/review': page({ title: '审核状态' }, () => import('./joining/ReviewPage.vue')),
  'mch/o2o/collect/index': page({ title: '我的收藏' }, () => import('./samples/FavouritesSample.vue')),
  'mch/o2o/shipAddress/index': page({ title: '选择收货地址' }, () => import('./samples/ShipAddressSample.vue')),
  'plugins/extensions/o2o/store': page({ titleBar: 'own', noScroll: true }, () => import('./samples/MenuSample.vue')),
} satisfies PageTable
