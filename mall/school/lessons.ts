/*
 * Serves the course pages, from the home page to playing, likes, shares and comments. `accessOf`
 * decides whether a whole course is open, `chaptersOf` turns that into a flag for each lesson, and
 * `openChapter` enforces the same flag before a lesson is played or a download counted. What
 * members do is kept per member in `study`, totals per course in `counts`, and comments in one
 * shared list. Ownership is asked of the purchases at each check, so a refunded gift closes its
 * course again.
 */
import { type Chapter, CourseAccess, courseApi, SellType } from '../../src/server/course.ts'
import { answer, pageOf, perMember, refuse, sharedList, type Visit } from '../answer.ts'
import { DAY, HOUR, now, timeText } from '../clock.ts'
import { findGoods, goodsCard } from '../goods.ts'
import { type Member, members } from '../members.ts'
import { picture } from '../pictures.ts'
import { categories, Category, courses, type KeptCourse, lessonsOf, sectionsOf } from './courses.ts'
import { findCourse, lineOff, owns } from './purchases.ts'

const VIDEO = picture('lesson.mp4')

/**
 * The ids become course objects at load time. The home page drops the last group by position, so a
 * new group for the home page must go before it.
 */
const groups = [
  { id: 1, group_name: '爆款好课', courses: [1, 2, 4, 10] },
  { id: 2, group_name: '免费开讲', courses: [3, 5, 11, 13] },
  { id: 3, group_name: '会员专享', courses: [7, 9] },
  { id: 4, group_name: '公开课', courses: [7] },
].map(({ courses, ...group }) => ({ ...group, courses: courses.map(findCourse) }))

answer(courseApi.settings, () => ({ basic: { disable_progress_bar: '1' } }))
answer(courseApi.home, () => ({
  bannar_list: [
    { pic_path: picture('banner-box.webp'), link: '/plugins/businessSchool/activity/activity?activity_id=1' },
    { pic_path: picture('banner-listen.webp'), link: '/plugins/businessSchool/details/details?courseId=8' },
  ],
  cate_list: categories,
  // The last group isn't on the home page.
  group_list: groups.slice(0, -1).map(({ courses, ...group }) => ({ ...group, course_info: courses })),
  index_title: 'Orvane 学堂',
}))
// The test for `Category.all` is needed because filtering by it would match no course.
answer(courseApi.inCategory, ({ cate_id, page }) =>
  pageOf(
    Number(cate_id) === Category.all ? courses : courses.filter(({ category }) => category === Number(cate_id)),
    page,
  ),
)
// An unknown group gives an empty page, not a refusal.
answer(courseApi.inGroup, ({ group_id, page }) =>
  pageOf(groups.find(({ id }) => id === Number(group_id))?.courses ?? [], page),
)
answer(courseApi.search, ({ key_word }) => {
  // The search text may stand in the name or the introduction, and upper and lower case differ.
  // Empty or missing text matches every course, since each string includes ''.
  const list = courses.filter(({ name, introduce }) => `${name}${introduce}`.includes(String(key_word ?? '').trim()))
  return { list, page_count: 1 }
})

/** What a member has done with the courses. */
interface Study {
  liked: Set<KeptCourse>
  /**
   * Only `openByShare` adds to this set. `reportShare` raises the count but opens nothing.
   */
  shared: Set<KeptCourse>
  played: Set<KeptCourse>
}
const study = perMember<Study>(() => ({ liked: new Set(), shared: new Set(), played: new Set() }))

/** Likes, shares and downloads of each course: `perMember` also keeps records for other objects than members. */
const counts = perMember<{ likes: number; shares: number; downloads: number }, KeptCourse>(({ views }) => ({
  likes: Math.round(views / 14),
  shares: Math.round(views / 55),
  downloads: Math.round(views / 90),
}))

/** A `CourseAccess`, or 0. */
function accessOf(course: KeptCourse, member: Member | undefined) {
  // Ownership comes first, so a bought course is open whatever its `sell_type` is.
  if (member && owns(member, course)) return CourseAccess.open
  if (course.sell_type === SellType.sharing)
    return member && study(member).shared.has(course) ? CourseAccess.open : CourseAccess.opensBySharing
  // A missing level or level 0 opens the course to guests too. Otherwise a guest counts as level
  // -1: course 9 needs level 1, so guests and members of level 0 get 0. Free courses also end in 0
  // until they have been ordered, since they go through the same checkout at price zero.
  const isForLevel = course.sell_type === SellType.levels && (!course.level || (member?.level ?? -1) >= course.level)
  return isForLevel ? CourseAccess.open : 0
}

/**
 * The first lesson can be seen by everyone as a sample; the others only when the whole course is
 * open.
 */
const chaptersOf = (course: KeptCourse, member: Member | undefined): Chapter[] =>
  lessonsOf(course).map((lesson, index) => ({
    ...lesson,
    can_see: Number(index === 0 || accessOf(course, member) === CourseAccess.open),
  }))

const memberOf = (visit: Visit) => (visit.guest ? undefined : visit.member)

/**
 * The last paragraph takes the name up to its full-width colon, so course 1 becomes 短视频运营从零到一. A
 * name without a colon stays whole.
 */
const descriptionOf = ({ name, introduce, lessons, isSound }: KeptCourse) => `
  <h3>你会学到</h3><p>${introduce}。全课共 ${lessons} 节${isSound ? '音频' : '视频'}，每节一分钟，随时可以停下来再看。</p>
  <h3>适合谁</h3><ul><li>刚开店，想少走弯路的掌柜</li><li>已经在做，想把方法理顺的运营</li></ul>
  <h3>学完以后</h3><p>把《${name.split('：')[0]}》里的练习做一遍，再到评论里告诉大家结果。</p>`

/** Ids of goods for lessons on filming. */
const FILMING_GOODS = [34, 24, 45]
const goodsOf = (course: KeptCourse) =>
  (course.category === Category.filming ? FILMING_GOODS : []).map(id => {
    const { name, cover_pic, price } = goodsCard(findGoods(id))
    return { id, name, cover_pic, price }
  })

/** The course that doesn't allow comments. */
const WITHOUT_COMMENTS = 12

answer(courseApi.detail, ({ course_id }, visit) => {
  const course = findCourse(course_id)
  const member = memberOf(visit)
  // Order matters here: fields after `...course` replace those of the same name. `is_can_play` is
  // 0 for a closed course.
  return {
    course: {
      ...course,
      ...counts(course),
      detail: descriptionOf(course),
      allow_member_levels: course.level ?? 0,
      line_off_price: lineOff(course),
      created_at: '2026-11-08',
      can_download: Number(course.sell_type !== SellType.levels),
      can_comment: Number(course.id !== WITHOUT_COMMENTS),
      relay_customize_text: '转发给朋友，免费看全部课时',
    },
    chapter_list: chaptersOf(course, member),
    goods_list: goodsOf(course),
    is_likes: Number(!!member && study(member).liked.has(course)),
    is_bought: Number(!!member && owns(member, course)),
    is_can_play: accessOf(course, member),
  }
})
answer(courseApi.chapters, ({ course_id }, visit) => {
  const course = findCourse(course_id)
  // The flags are set before the chapters are split, so only the first lesson of the course is the
  // free sample, not the first of each section.
  return { list: sectionsOf(course, chaptersOf(course, memberOf(visit))) }
})

/**
 * Looks for the chapter among those of the given course, so a chapter id of another course counts
 * as missing. It checks `can_see` again because a request can name a lesson that the chapter list
 * shows as closed.
 */
function openChapter({ course_id, chapter_id }: { course_id: number; chapter_id: number }, visit: Visit) {
  const course = findCourse(course_id)
  const chapter = chaptersOf(course, memberOf(visit)).find(({ id }) => id === Number(chapter_id))
  if (!chapter?.can_see) refuse(chapter ? '您还不能观看该章节' : '章节不存在')
  return course
}

answer(courseApi.play, (ask, visit) => {
  const course = openChapter(ask, visit)
  const member = memberOf(visit)
  // Counts a member once per course, however many lessons are played. Guests can play open lessons
  // but add no views.
  if (member && !study(member).played.has(course)) {
    study(member).played.add(course)
    course.views++
  }
  // The lessons share one video file; the query only makes their addresses differ.
  return {
    video_url: `${VIDEO}?lesson=${ask.chapter_id}`,
    video_type: Number(!!course.isSound),
    goods_info: goodsOf(course),
  }
})
answer(courseApi.reportDownload, (ask, visit) => {
  counts(openChapter(ask, visit)).downloads++
  return null
})
answer(courseApi.like, ({ course_id, star_status }, { member }) => {
  const course = findCourse(course_id)
  const { liked } = study(member)
  // A request for the state that already holds changes nothing, so a repeated tap can't move the
  // count twice.
  if (liked.has(course) === (Number(star_status) === 1)) return null
  // `delete` returns true only if the like was there, so this one call both tells the two cases
  // apart and removes the like.
  if (liked.delete(course)) counts(course).likes--
  else {
    liked.add(course)
    counts(course).likes++
  }
  return null
})
answer(courseApi.reportShare, ({ course_id }) => {
  // Starts from a figure derived from the views: for course 13, 5036 / 55 is 91.56, rounded to 92.
  counts(findCourse(course_id)).shares++
  return null
})
answer(courseApi.openByShare, ({ course_id }, { member }) => {
  const course = findCourse(course_id)
  // `accessOf` reads the `shared` set only for courses of this type, so sharing another one would
  // open nothing.
  if (course.sell_type !== SellType.sharing) refuse('该课程不支持转发解锁')
  study(member).shared.add(course)
  counts(course).shares++
  return { is_can_play: 1 }
})

interface KeptComment {
  course: KeptCourse
  /** Missing for an anonymous comment. */
  author?: Member
  score: number
  content: string
  time: number
}

/**
 * A course starts at `id % 3`: course 2 skips two comments and shows four. Its first author is
 * `members[3]`, from (2 + 0) % 7 + 1. The index runs from 1 to 7, and a missing member would
 * appear as anonymous.
 */
const SAMPLE_COMMENTS = [
  '讲得很实在，听完当天就把店里的视频重新拍了一遍，播放量翻了一倍。',
  '每节都不长，午休时看一节正好，练习题也有用。',
  '例子贴近小店，不讲空话。希望多出一些进阶内容。',
  '跟着做了两周，老客户回来的明显多了。',
  '老师语速合适，重点都有字幕，方便记笔记。',
  '前面几节偏基础，后面的案例很精彩，值得看完。',
]

/** Comments on all courses, newest first. Each course has its own choice of sample comments and authors. */
const comments = sharedList<KeptComment>(() =>
  courses.flatMap(course =>
    SAMPLE_COMMENTS.slice(course.id % 3).map((content, index) => ({
      course,
      author: members[((course.id + index) % 7) + 1],
      // Every third comment has four stars.
      score: index % 3 === 2 ? 4 : 5,
      content,
      time: now() - (index * 3 + 1) * DAY - course.id * HOUR,
    })),
  ),
)

answer(courseApi.comments, ({ course_id, page, limit }) => {
  const ownComments = comments().filter(({ course }) => course.id === Number(course_id))
  const rows = ownComments.map(({ author, score, content, time }) => ({
    avatar_url: author?.avatar ?? picture('avatar-8.webp'),
    nickname: author?.nickname ?? '匿名用户',
    score,
    content,
    created_at: timeText(time),
  }))
  // `count` covers all comments on the course, not just those of this page.
  return { ...pageOf(rows, page, limit), count: ownComments.length }
})
answer(courseApi.comment, ({ cid, content, score, is_anonymous }, { member }) => {
  const course = findCourse(cid)
  if (course.id === WITHOUT_COMMENTS) refuse('该课程暂不支持评论')
  // The range is written as a negation so that a score that isn't a number fails as well:
  // comparisons with NaN are false. Spaces at the ends don't count towards the ten characters,
  // though the content is stored with them.
  if (!(Number(score) >= 1 && Number(score) <= 5) || String(content).trim().length < 10) refuse('请写满10个字并打分')
  comments().unshift({
    course,
    author: Number(is_anonymous) ? undefined : member,
    score: Number(score),
    content: String(content),
    time: now(),
  })
  return null
})
