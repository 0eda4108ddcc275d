/*
 * Holds the course catalogue and derives lessons and sections from it. Lessons aren't stored:
 * `lessonsOf` generates them from a course's id and number of lessons, and `sectionsOf` groups the
 * chapters after its caller has added `can_see`. The course objects are shared, and purchases
 * compare them by identity, so pass them on as they are and don't copy them.
 */
import { type Chapter, type Course, type CourseSection, SellType } from '../../src/server/course.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'

/**
 * `all` is only a choice in the menu. No course carries it, so lists must treat it as a special
 * case.
 */
export const Category = { all: 1, traffic: 2, filming: 3, store: 4 } as const

export const categories = [
  { id: Category.all, cate_name: '全部课程', logo: picture('nav-08.webp') },
  { id: Category.traffic, cate_name: '引流获客', logo: picture('nav-15.webp') },
  { id: Category.filming, cate_name: '拍摄直播', logo: picture('nav-06.webp') },
  { id: Category.store, cate_name: '门店经营', logo: picture('nav-05.webp') },
]

interface Lessons {
  /** A `Category`. */
  category: number
  /** The number of lessons. */
  lessons: number
  /** Audio without pictures. */
  isSound?: boolean
  /**
   * A `SellType`; a course without it is sold as paid.
   */
  sell_type?: number
  /** The lowest member level that can watch the course. */
  level?: number
}

export interface KeptCourse extends Course, Lessons {
  name: string
  /**
   * Text made by `yuan`, so turn it into a number before calculating with it.
   */
  price: string
  /**
   * Not constant: a member's first play of the course adds one.
   */
  views: number
  sell_type: number
}

/**
 * The fourth to last fields come by position, the rest in an object whose fields are spread onto
 * the course. `sell_type` is taken out of that object first, so its default can apply.
 */
const course = (
  id: number,
  name: string,
  introduce: string,
  price: number,
  views: number,
  { sell_type = SellType.paid, ...lessons }: Lessons,
): KeptCourse => ({
  id,
  logo: picture(`course-${id}.webp`),
  name,
  introduce,
  sell_type,
  price: yuan(price),
  views,
  ...lessons,
})

/**
 * The ids are used well beyond this table: in image names, `TOPICS`, the home page groups, the box
 * offer and the sample purchases. Changing one means changing all of these.
 */
export const courses: KeptCourse[] = [
  course(1, '短视频运营从零到一：选题、拍摄与剪辑', '十二节课做出第一条带货视频', 199, 12_860, {
    category: Category.filming,
    lessons: 12,
  }),
  course(2, '社群运营实战训练营', '把老客户变成每天都来的朋友', 99, 8_642, { category: Category.traffic, lessons: 8 }),
  course(3, '店铺选品方法与案例', '六个步骤找到好卖又有利润的商品', 0, 21_305, {
    category: Category.store,
    lessons: 6,
    sell_type: SellType.free,
  }),
  course(4, '看懂经营报表：新手数据分析', '每周十分钟，知道钱从哪里来', 129, 5_417, {
    category: Category.store,
    lessons: 5,
  }),
  course(5, '一部手机拍好商品图', '光线、构图与后期，一次讲清', 0, 17_933, {
    category: Category.filming,
    lessons: 3,
    sell_type: SellType.free,
  }),
  course(6, '仓储与发货效率提升课', '少跑路、少错发的仓库这样摆', 69, 3_208, { category: Category.store, lessons: 4 }),
  course(7, '商品文案写作：让商品会说话', '标题、卖点和详情页的三种写法', 0, 6_754, {
    category: Category.traffic,
    lessons: 3,
    sell_type: SellType.levels,
    level: 0,
  }),
  course(8, '好评从沟通开始：客服话术三十讲', '从售前咨询到售后安抚', 59, 9_871, {
    category: Category.traffic,
    lessons: 30,
    isSound: true,
  }),
  course(9, '直播间搭建与开播流程', '灯光、设备和一场直播的节奏', 0, 14_026, {
    category: Category.filming,
    lessons: 3,
    sell_type: SellType.levels,
    level: 1,
  }),
  course(10, '私域成交：从加好友到复购', '不打扰的跟进节奏', 159, 4_390, { category: Category.traffic, lessons: 6 }),
  course(11, '门店陈列基础', '让顾客多停留三十秒', 0, 7_112, {
    category: Category.store,
    lessons: 4,
    sell_type: SellType.free,
  }),
  course(12, '月度经营复盘怎么做', '一张表看清得失', 39, 2_684, { category: Category.store, lessons: 3 }),
  course(13, '新店开张前的十个提醒', '转发给同行的朋友，一起免费看', 29, 5_036, {
    category: Category.store,
    lessons: 10,
    isSound: true,
    sell_type: SellType.sharing,
  }),
]

/** Names of the lessons, by course id. The lessons of other courses have general names. */
const TOPICS: Record<number, string[]> = {
  1: [
    '账号定位：你是谁，拍给谁看',
    '一周的选题从哪里来',
    '三秒开头的五种写法',
    '十五秒脚本模板',
    '手机拍摄的三个机位',
    '自然光和一盏灯',
    '收音：让声音干净',
    '粗剪：只留有用的',
    '字幕与配乐',
    '封面和标题',
    '发布时间与第一波评论',
    '复盘：看懂完播率',
  ],
  3: ['看需求', '看对手', '算利润', '试样品', '小批上架', '留下好卖的'],
}
/**
 * Used in order by courses of up to six lessons. Longer ones get numbered names, unless `TOPICS`
 * names their lessons.
 */
const GENERAL_TOPICS = ['为什么要学这一课', '动手前的准备', '一步一步做', '常见问题', '真实案例', '小结与练习']

/**
 * The thirtieth lesson of course 8 gets the id 8 * 100 + 29 + 1 = 830. Ids stay distinct up to 100
 * lessons; lesson 101 of course 1 would be 201, the first of course 2. For names, course 4 with
 * five lessons takes the first five general topics, while course 2 with eight gets 第1讲 to 第8讲.
 */
export const lessonsOf = ({ id, lessons }: KeptCourse): Omit<Chapter, 'can_see'>[] =>
  Array.from({ length: lessons }, (_, index) => ({
    // An id that no lesson of another course has.
    id: id * 100 + index + 1,
    name: TOPICS[id]?.[index] ?? (lessons > GENERAL_TOPICS.length ? `第${index + 1}讲` : GENERAL_TOPICS[index]!),
    // Seconds.
    video_length: 60,
  }))

/** The chapters in sections. Only the first course has several. */
export function sectionsOf(course: KeptCourse, chapters: Chapter[]): CourseSection[] {
  if (course.id !== 1) return [{ id: 0, name: '全部课时', sub_dir: [], chapter_list: chapters }]
  const section = (id: number, directory_name: string, from: number, to: number, sub_dir: CourseSection[] = []) => ({
    id,
    directory_name,
    sub_dir,
    chapter_list: chapters.slice(from, to),
  })
  // `to` is exclusive, and the ranges must cover the twelve lessons without gap or overlap: 0–4,
  // 4–6, 6–7 and 7–12. The seventh lesson appears only in the nested section.
  return [
    section(1, '第一章 想清楚再拍', 0, 4),
    section(2, '第二章 拍摄', 4, 6, [section(21, '声音', 6, 7)]),
    section(3, '第三章 剪辑与发布', 7, 12),
  ]
}
