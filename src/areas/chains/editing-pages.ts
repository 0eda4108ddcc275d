import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export const editingPages = {
  'plugins3/Solitaire/add_solitaire/add_solitaire': page(
    { title: '发布接龙' },
    () => import('./editing/ChainEditorPage.vue'),
  ),
  'plugins3/Solitaire/add_group_call/add_group_call': page(
    { title: '发布接龙' },
    () => import('./editing/SupplierOfferPage.vue'),
  ),
  'plugins3/Solitaire/group_attr/group_attr': page({ title: '销售规格' }, () => import('./editing/SaleSpecPage.vue')),
  'plugins3/Solitaire/copySolitaire/index': page({ title: '复制接龙' }, () => import('./editing/CopyPage.vue')),
  'plugins3/Solitaire/solitaire_details/solitaire_details': page(
    { title: '商品描述' },
    () => import('./editing/DescriptionPage.vue'),
  ),
  'plugins3/Solitaire/logistics/index': page({ title: '物流方式' }, () => import('./editing/ChainDeliveryPage.vue')),
  'plugins3/Solitaire/shop_library/shop_library': page({ title: '商品库' }, () => import('./editing/LibraryPage.vue')),
  'plugins3/Solitaire/point/index': page({ title: '自提点' }, () => import('./editing/PickupPointsPage.vue'), {
    choosesPoint: true,
  }),
  'plugins3/Solitaire/point_my/index': page({ title: '我的自提点' }, () => import('./editing/PickupPointsPage.vue')),
  'plugins3/Solitaire/point_add/index': page({ title: '添加自提点' }, () => import('./editing/PointFormPage.vue')),
} satisfies PageTable
