import { get, post } from '@/server/request'
import { shop } from '@/server/shop'
import { chosenPlace } from '@/shared/chosen-place'
import { must } from '@/shared/use-action'
import { formatAddress } from '@/shell/address'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'mch/o2o/shop/index': page({ title: '门店', bar: 'own' }, () => import('./store/StorePage.vue')),
  'mch/o2o/goods/index': page({ title: '商品详情', bar: 'own' }, () => import('./goods/StoreGoodsPage.vue')),
  'mch/o2o/index': page({ title: 'OTO门店', bar: 'own' }, () => import('./finding/LocalHomePage.vue')),
  'mch/o2o/classify/classifyTwo': page({ texts: ['name'] }, () => import('./finding/CategoryStoresPage.vue'), {
    paged: true,
    addressOf: ({ id, name }) => formatAddress('mch/o2o/classify/classifyThree', { cateId: id, name }),
  }),
  'mch/o2o/classify/classifyThree': page({ texts: ['name'] }, () => import('./finding/CategoryStoresPage.vue'), {
    addressOf: ({ id }) => formatAddress('mch/o2o/good-shop/category-store', { c_id: id }),
  }),
  'mch/o2o/good-shop/index': page({ title: '优选好店' }, () => import('./finding/StoreListPage.vue'), {
    load: async () => (await get(shop.store_list, chosenPlace.position(25))).data.store_list ?? [],
    none: '暂无店铺',
  }),
  'mch/o2o/good-shop/category-store': page({ title: '好店' }, () => import('./finding/StoreListPage.vue'), {
    load: async ({ c_id }) => {
      must(c_id, '暂无门店信息')
      return (await get(shop.category_store, { c_id, ...chosenPlace.position('') })).data.store_list ?? []
    },
    none: '暂无店铺',
  }),
  'mch/o2o/selectCity/index': page({ title: '搜索', texts: ['currentCity'] }, () => import('./finding/CityPage.vue')),
  'mch/o2o/search/search-pro': page(
    { title: '搜索', texts: ['searchKey'] },
    () => import('./finding/FoundGoodsPage.vue'),
  ),
  'mch/o2o/search/search-shop': page(
    { title: '搜索', texts: ['searchKey'] },
    () => import('./finding/StoreListPage.vue'),
    {
      load: async ({ searchKey = '', select_index }) => {
        const ask = { ...chosenPlace.position(''), type: Number(select_index), key_word: searchKey }
        return (await post(shop.Searchproducts, ask)).list.filter(found => 'goods_list' in found)
      },
      none: '没有搜索到有关的门店哦~',
      search: false,
    },
  ),
} satisfies PageTable
