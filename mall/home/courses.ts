import { type Course, curriculum } from '../../src/server/curriculum.ts'
import { answer, pageOf } from '../answer.ts'
import { picture } from '../pictures.ts'

const course = (id: number, name: string, introduce: string, price: number, views: number, sell_type = 1): Course => ({
  id,
  logo: picture(`course-${((id - 1) % 8) + 1}.webp`),
  name,
  introduce,
  sell_type,
  price: price.toFixed(2),
  views,
})

// Ways to sell: for money is the default.
const MEMBERS = 2
const FREE = 3

/** What the business school teaches. */
export const courses: Course[] = [
  course(1, '短视频运营从零到一：选题、拍摄与剪辑', '十二节课做出第一条带货视频', 199, 12_860),
  course(2, '社群运营实战训练营', '把老客户变成每天都来的朋友', 99, 8_642),
  course(3, '店铺选品方法与案例', '六个步骤找到好卖又有利润的商品', 0, 21_305, FREE),
  course(4, '看懂经营报表：新手数据分析', '每周十分钟，知道钱从哪里来', 129, 5_417),
  course(5, '一部手机拍好商品图', '光线、构图与后期，一次讲清', 0, 17_933, FREE),
  course(6, '仓储与发货效率提升课', '少跑路、少错发的仓库这样摆', 69, 3_208),
  course(7, '商品文案写作：让商品会说话', '标题、卖点和详情页的三种写法', 0, 6_754, MEMBERS),
  course(8, '好评从沟通开始：客服话术三十讲', '从售前咨询到售后安抚', 59, 9_871),
  course(9, '直播间搭建与开播流程', '灯光、设备和一场直播的节奏', 0, 14_026, MEMBERS),
  course(10, '私域成交：从加好友到复购', '不打扰的跟进节奏', 159, 4_390),
  course(11, '门店陈列基础', '让顾客多停留三十秒', 0, 7_112, FREE),
  course(12, '月度经营复盘怎么做', '一张表看清得失', 39, 2_684),
]

answer(curriculum.cateList, ({ cate_id, page }) =>
  pageOf(Number(cate_id) === 1 ? courses : courses.filter(({ id }) => id % 3 === Number(cate_id) % 3), page),
)
