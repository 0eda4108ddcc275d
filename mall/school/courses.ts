import { type Chapter, type Course, type CourseDirectory, SellType } from '../../src/server/course.ts'
import { yuan } from '../money.ts'
import { picture } from '../pictures.ts'

/** Category 1 holds all courses. */
export const categories = [
  { id: 1, cate_name: '全部课程', logo: picture('nav-08.webp') },
  { id: 2, cate_name: '引流获客', logo: picture('nav-15.webp') },
  { id: 3, cate_name: '拍摄直播', logo: picture('nav-06.webp') },
  { id: 4, cate_name: '门店经营', logo: picture('nav-05.webp') },
]
const [, TRAFFIC, CAMERA, STORE] = categories.map(({ id }) => id) as [number, number, number, number]

interface Lessons {
  category: number
  lessons: number
  /** Audio without pictures. */
  isSound?: boolean
  sell_type?: number
  /** The lowest member level that can watch the course. */
  level?: number
}

export interface KeptCourse extends Course, Lessons {
  name: string
  price: string
  views: number
  sell_type: number
}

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

export const courses: KeptCourse[] = [
  course(1, '短视频运营从零到一：选题、拍摄与剪辑', '十二节课做出第一条带货视频', 199, 12_860, {
    category: CAMERA,
    lessons: 12,
  }),
  course(2, '社群运营实战训练营', '把老客户变成每天都来的朋友', 99, 8_642, { category: TRAFFIC, lessons: 8 }),
  course(3, '店铺选品方法与案例', '六个步骤找到好卖又有利润的商品', 0, 21_305, {
    category: STORE,
    lessons: 6,
    sell_type: SellType.free,
  }),
  course(4, '看懂经营报表：新手数据分析', '每周十分钟，知道钱从哪里来', 129, 5_417, { category: STORE, lessons: 5 }),
  course(5, '一部手机拍好商品图', '光线、构图与后期，一次讲清', 0, 17_933, {
    category: CAMERA,
    lessons: 3,
    sell_type: SellType.free,
  }),
  course(6, '仓储与发货效率提升课', '少跑路、少错发的仓库这样摆', 69, 3_208, { category: STORE, lessons: 4 }),
  course(7, '商品文案写作：让商品会说话', '标题、卖点和详情页的三种写法', 0, 6_754, {
    category: TRAFFIC,
    lessons: 3,
    sell_type: SellType.levels,
    level: 0,
  }),
  course(8, '好评从沟通开始：客服话术三十讲', '从售前咨询到售后安抚', 59, 9_871, {
    category: TRAFFIC,
    lessons: 30,
    isSound: true,
  }),
  course(9, '直播间搭建与开播流程', '灯光、设备和一场直播的节奏', 0, 14_026, {
    category: CAMERA,
    lessons: 3,
    sell_type: SellType.levels,
    level: 1,
  }),
  course(10, '私域成交：从加好友到复购', '不打扰的跟进节奏', 159, 4_390, { category: TRAFFIC, lessons: 6 }),
  course(11, '门店陈列基础', '让顾客多停留三十秒', 0, 7_112, { category: STORE, lessons: 4, sell_type: SellType.free }),
  course(12, '月度经营复盘怎么做', '一张表看清得失', 39, 2_684, { category: STORE, lessons: 3 }),
  course(13, '新店开张前的十个提醒', '转发给同行的朋友，一起免费看', 29, 5_036, {
    category: STORE,
    lessons: 10,
    isSound: true,
    sell_type: SellType.sharing,
  }),
]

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
const PARTS = ['为什么要学这一课', '动手前的准备', '一步一步做', '常见问题', '真实案例', '小结与练习']

export const lessonsOf = ({ id, lessons }: KeptCourse): Omit<Chapter, 'can_see'>[] =>
  Array.from({ length: lessons }, (_, at) => ({
    id: id * 100 + at + 1,
    name: TOPICS[id]?.[at] ?? (lessons > PARTS.length ? `第${at + 1}讲` : PARTS[at]!),
    video_length: 60,
  }))

/** The chapters in sections. */
export function directoriesOf(course: KeptCourse, chapters: Chapter[]): CourseDirectory[] {
  if (course.id !== 1) return [{ id: 0, name: '全部课时', sub_dir: [], chapter_list: chapters }]
  const part = (id: number, directory_name: string, from: number, to: number, sub_dir: CourseDirectory[] = []) => ({
    id,
    directory_name,
    sub_dir,
    chapter_list: chapters.slice(from, to),
  })
  return [
    part(1, '第一章 想清楚再拍', 0, 4),
    part(2, '第二章 拍摄', 4, 6, [part(21, '声音', 6, 7)]),
    part(3, '第三章 剪辑与发布', 7, 12),
  ]
}
