import { page } from '@/shell/page'
import type { PageTable } from '@/shell/stack'

const courses = () => import('./CoursesPage.vue')
const comments = () => import('./CourseCommentsPage.vue')
const commentForm = () => import('./CommentFormPage.vue')

export default {
  'plugins/businessSchool/index': page({ title: '商学院' }, () => import('./SchoolPage.vue')),
  'plugins/businessSchool/course_list/course_list': page(
    { title: '爆款好课', linkTexts: ['serchValue'], clientTexts: ['name'] },
    courses,
    { title: ({ name }) => name },
  ),
  'plugins/businessSchool/courseList': page(
    { title: '课程列表', titleBar: 'theme', linkTexts: ['cate_name', 'group_name'] },
    courses,
    { title: query => query.cate_name ?? query.group_name, olderCoursePage: 'plugins/businessSchool/courseDetails' },
  ),
  'plugins/businessSchool/details/details': page(
    { title: '商学院', linkTexts: ['pid'] },
    () => import('./CoursePage.vue'),
  ),
  'plugins/businessSchool/courseDetails': page(
    { title: '详情', titleBar: 'theme' },
    () => import('./OlderCoursePage.vue'),
  ),
  'plugins/businessSchool/comment/comment': page({ title: '评论' }, commentForm, {
    presetStars: 0,
    refusedText: '评论失败',
    proof: 'plugins/businessSchool/comment_list/comment_list',
  }),
  'plugins/businessSchool/comment': page({ title: '评论', titleBar: 'theme' }, commentForm, {
    presetStars: 5,
    successText: '评论成功',
    proof: 'plugins/businessSchool/commentList',
  }),
  'plugins/businessSchool/comment_list/comment_list': page({ title: '全部评论' }, comments),
  'plugins/businessSchool/commentList': page({ title: '全部评论', titleBar: 'theme' }, comments, {
    showsCountInBar: true,
  }),
  'plugins/businessSchool/payment/payment': page({ title: '提交订单' }, () => import('./CourseCheckoutPage.vue')),
  'plugins/businessSchool/payment_success/payment_success': page(
    { title: '支付结果', linkTexts: ['orderNo'] },
    () => import('./CoursePaidPage.vue'),
  ),
  'plugins/businessSchool/activity/activity': page({ title: '课程活动名称' }, () => import('./CourseBundlePage.vue')),
  'plugins/businessSchool/my_course/my_course': page({ title: '我的课程' }, () => import('./MyCoursesPage.vue')),
  'plugins/businessSchool/my_course_details/my_course_details': page(
    { title: '课程详情' },
    () => import('./PurchasePage.vue'),
  ),
  'plugins/smart_album/index': page(
    { title: '智能画册', pullToRefresh: true },
    () => import('./albums/AlbumsPage.vue'),
  ),
  'plugins/smart_album/detail/detail': page(
    { titleBar: 'own', noScroll: true },
    () => import('./albums/AlbumPage.vue'),
  ),
} satisfies PageTable
