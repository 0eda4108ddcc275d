import type { Outcome } from '@/families/OutcomePage.vue'
import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'
import { dividends, income, incomeWithLevelRewards } from './creators/awards'

const programme = () => import('@/families/ProgrammePage.vue')
const followList = () => import('./creators/FollowList.vue')
const textPage = () => import('@/families/TextPage.vue')
const textOnly = (plain: string) => ({ load: async () => [{ plain }] })

const underReview: Outcome = {
  icon: 'wait',
  title: '审核中',
  text: '提交成功，请等待管理员审核！预计3小时内审核完毕，审核通过将会自动发布短视频!',
  buttons: [
    { name: '返回首页', to: 'pages/index/index', by: 'push' },
    { name: '审核列表', to: 'plugins/short-video/review/review-list', by: 'push' },
  ],
}

/** The window of pages with full-screen videos. */
const dark = { titleBar: 'own', background: '#000000', noScroll: true } as const

export default {
  'plugins/short-video/index': page(
    { ...dark, clientTexts: ['from'], login: 'optional' },
    () => import('./videos/VideosPage.vue'),
  ),
  'plugins/short-video/video-list/video-list': page(dark, () => import('./videos/CreatorFeedPage.vue')),
  'mch/grass/grassVideo/index': page({ ...dark, clientTexts: ['from'] }, () => import('./videos/PostVideosPage.vue')),
  'plugins/short-video/release-video/release-video': page(
    { title: '发布短视频' },
    () => import('./videos/VideoFormPage.vue'),
  ),
  'mch/grass/index': page(
    { title: '首页', titleBar: '#000000', background: '#000000' },
    () => import('./posts/PostsPage.vue'),
  ),
  'mch/grass/grassDetail/index': page({ title: '种草详情', titleBar: '#000000' }, () => import('./posts/PostPage.vue')),
  'mch/grass/grassEidt/index': page({ linkTexts: ['name'] }, () => import('./posts/PostFormPage.vue')),
  'mch/dailyMaterial/index': page({ title: '发圈素材' }, () => import('./posts/MaterialsPage.vue')),
  'mch/dailyMaterial/release/index': page(
    { linkTexts: ['name', 'forms'] },
    () => import('./posts/MaterialFormPage.vue'),
  ),
  'mch/grass/userInfo/index': page(
    { title: '我的', titleBar: '#000000', background: '#000000', pullToRefresh: true, linkTexts: ['type', 'tag'] },
    () => import('./posts/WriterPage.vue'),
  ),
  'plugins/short-video/my/index': page(
    { titleBar: 'own', linkTexts: ['type', 'tag'], login: 'optional' },
    () => import('./creators/CreatorPage.vue'),
  ),
  'plugins/short-video/my/edit': page({ title: '编辑资料' }, () => import('./creators/ProfileFormPage.vue')),
  'plugins/short-video/check/fans': page({ title: '查看粉丝' }, followList, {
    kind: 'fans',
    title: count => `查看粉丝（${count}）`,
    none: '还没有粉丝，快去多发点视频吸粉吧！',
  }),
  'plugins/short-video/check/attention': page({ title: '关注' }, followList, {
    kind: 'follow',
    title: () => '关注',
    none: '还没有关注人！',
  }),
  'plugins/short-video/dividends/index': page({ title: '短视频分红', branded: true }, programme, dividends),
  'plugins/short-video/dividends/myIncome': page({ title: '收益明细' }, programme, income),
  'plugins/short-video/dividends/incomeDetail': page({ title: '收益明细' }, programme, incomeWithLevelRewards),
  'plugins/short-video/related/related-goods': page(
    { title: '添加商品', linkTexts: ['type'], login: 'optional' },
    () => import('./GoodsPicker.vue'),
  ),
  'plugins/short-video/related/related-shops': page(
    { title: '关联店铺', titleBar: '#BC0100' },
    () => import('./samples/SampleShopsPage.vue'),
  ),
  'plugins/short-video/review/under-review': page(
    { title: '短视频审核', titleBar: '#BC0100' },
    () => import('@/families/OutcomePage.vue'),
    {
      outcome: () => underReview,
    },
  ),
  'plugins/short-video/review/review-list': page(
    { title: '审核列表', titleBar: '#BC0100' },
    () => import('./samples/ReviewsPage.vue'),
  ),
  'mch/picture/picture': page({ titleBar: 'own' }, () => import('./samples/PicturesPage.vue')),
  'mch/picture/label': page({ title: '图片标签' }, () => import('./samples/LabelPage.vue')),
  'mch/picture/contenPub': page({ title: '内容发布' }, () => import('./samples/WritePage.vue')),
  'mch/picture/release': page({ titleBar: 'own' }, () => import('./samples/PicturePostPage.vue')),
  'mch/picture/personal/personal': page({ title: '我的内容' }, () => import('./samples/MyPicturesPage.vue')),
  'mch/picture/personal/editInfo': page({ title: '编辑资料' }, () => import('./samples/EditProfilePage.vue')),
  'mch/picture/link/goods': page(
    { title: '关联商品', titleBar: '#BC0100' },
    () => import('./samples/SampleGoodsPage.vue'),
  ),
  'mch/picture/link/store': page({ title: '关联门店', titleBar: '#BC0100' }, textPage, textOnly('这是门店页面')),
  'mch/picture/link/address': page({ title: '添加地址', titleBar: '#BC0100' }, textPage, textOnly('这是添加地址页面')),
  'plugins/extensions/community/short-video/list': page(
    { titleBar: 'own' },
    () => import('./samples/CommunityVideosPage.vue'),
  ),
} satisfies PageTable
