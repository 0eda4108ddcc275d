import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export const writingPages = {
  'plugins3/Solitaire/add_solitaire/add_solitaire': page(
    { title: '发布接龙' },
    () => import('./writing/ChainEditorPage.vue'),
  ),
  'plugins3/Solitaire/add_group_call/add_group_call': page(
    { title: '发布接龙' },
    () => import('./writing/GroupCallPage.vue'),
  ),
  'plugins3/Solitaire/group_attr/group_attr': page({ title: '销售规格' }, () => import('./writing/SaleSpecPage.vue')),
  'plugins3/Solitaire/copySolitaire/index': page(
    { title: '复制接龙', refresh: true },
    () => import('./writing/CopyPage.vue'),
  ),
  'plugins3/Solitaire/solitaire_details/solitaire_details': page(
    { title: '商品描述' },
    () => import('./writing/DescriptionPage.vue'),
  ),
  'plugins3/Solitaire/logistics/index': page({ title: '物流方式' }, () => import('./writing/ChainDeliveryPage.vue')),
  'plugins3/Solitaire/shop_library/shop_library': page({ title: '商品库' }, () => import('./writing/LibraryPage.vue')),
  'plugins3/Solitaire/point/index': page(
    { title: '自提点', refresh: true },
    () => import('./writing/PickupPointsPage.vue'),
    {
      chooses: true,
    },
  ),
  'plugins3/Solitaire/point_my/index': page(
    { title: '我的自提点', refresh: true },
    () => import('./writing/PickupPointsPage.vue'),
  ),
  'plugins3/Solitaire/point_add/index': page({ title: '添加自提点' }, () => import('./writing/PointFormPage.vue')),
} satisfies PageTable
