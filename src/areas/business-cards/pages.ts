import { businessCardApi } from '@/server/business-card'
import { askMall } from '@/session/request'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

export default {
  'plugins/business-card/index': page(
    { title: '名片预览', linkTexts: ['scene'], login: 'evenIfDeclined' },
    () => import('./card/BusinessCardPage.vue'),
  ),
  'plugins/business-card/business-list': page(
    { title: '名片列表', linkTexts: ['keywords'] },
    () => import('./card/DirectoryPage.vue'),
  ),
  'plugins/business-card/client/search': page(
    { title: '搜索', linkTexts: ['key', 'type'] },
    () => import('@/families/SearchPage.vue'),
    {
      modes: {
        businessList: {
          history: 'business-history',
          hint: '搜索他的名字吧',
          emptyMessage: '请输入需要搜索的内容',
          to: 'plugins/business-card/business-list',
          keywordField: 'keywords',
          newestWordsFirst: true,
          staysOpen: true,
        },
        // Every other `type`, such as the clients page's "clentList".
        '': {
          history: 'client-history',
          hint: '搜索他的名字吧',
          emptyMessage: '请输入需要搜索的内容',
          to: 'plugins/business-card/client/list',
          keywordField: 'keywords',
          newestWordsFirst: true,
          staysOpen: true,
        },
      },
    },
  ),
  'plugins/business-card/code/code': page({ title: '二维码' }, () => import('@/families/PosterPage.vue'), {
    load: () => askMall(businessCardApi.poster),
    name: '名片码',
    button: '保存图片',
  }),
  'plugins/business-card/my/edit': page({ title: '编辑', linkTexts: ['val'] }, () => import('./card/EditCardPage.vue')),
  'plugins/business-card/my/index': page({ title: '我的名片' }, () => import('./card/CardCentrePage.vue')),
  'plugins/business-card/my/clue': page({ title: '我的线索' }, () => import('./clients/LeadsPage.vue')),
  'plugins/business-card/log/log': page({ title: '雷达' }, () => import('./radar/RadarPage.vue')),
  'plugins/business-card/analysis/index': page({ title: 'BOSS雷达' }, () => import('./radar/BossRadarPage.vue')),
  'plugins/business-card/client/list': page(
    { title: '我的客户', linkTexts: ['keywords'] },
    () => import('./clients/ClientsPage.vue'),
  ),
  'plugins/business-card/client/detail': page(
    { title: '客户详情', titleBar: '#0D2061' },
    () => import('./clients/ClientPage.vue'),
  ),
  'plugins/business-card/client/edit': page({ title: '客户信息' }, () => import('./clients/ClientInfoPage.vue')),
  'plugins/business-card/message/list': page({ title: '消息列表' }, () => import('./chats/ChatsPage.vue')),
  'plugins/business-card/message/detail': page({ title: '聊天' }, () => import('./chats/ChatPage.vue')),
} satisfies PageTable
