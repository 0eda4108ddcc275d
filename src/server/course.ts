// 商学院: courses.
import { type Amount, change, deal, endpoint, isDemoMall, type PageOf, posted } from './endpoint'
import type { PaymentPayload, PayType } from './payment'

/** How a course opens. */
export const SellType = { paid: 1, levels: 2, free: 3, sharing: 4 } as const

export interface Course {
  id: number
  logo: string
  /** Lists have `course_name` instead. */
  name?: string
  course_name?: string
  introduce: string
  /** `SellType` */
  sell_type: number
  price: Amount
  views: Amount
}

export interface WholeCourse extends Course {
  /** HTML. */
  detail: string
  /** 0: a course for member levels is open to all members. */
  allow_member_levels: number | string
  /** The price before a reduction, struck through. */
  line_off_price: Amount
  shares: Amount
  downloads: Amount
  likes: Amount
  created_at: string
  can_download: number | string
  can_comment: number | string
  /** Text of the button that opens the course by sharing. */
  relay_customize_text?: string
}

export interface Chapter {
  id: number
  name: string
  /** Seconds, or a text such as 12:30. */
  video_length: number | string
  /** 1: can be played without buying the course. */
  can_see: number | string
}

/** A section of the contents; the one with id 0 holds the chapters without a section. */
export interface CourseSection {
  id: number
  name?: string
  directory_name?: string
  sub_dir?: CourseSection[]
  chapter_list?: Chapter[]
}

export interface CourseGoods {
  id: number
  cover_pic: string
  name: string
  price: Amount
}

/** Which access the mall grants the member; other values say nothing. */
export const CourseAccess = { open: 1, opensBySharing: 4 } as const

export interface CourseDetail {
  course: WholeCourse
  /** One chapter to begin with, or all chapters. */
  chapter_list?: Chapter | Chapter[]
  goods_list?: CourseGoods[]
  is_likes?: number
  is_bought?: number
  /** `CourseAccess` */
  is_can_play?: number
}

export interface ChapterMedia {
  video_url: string
  /** 1: audio without pictures. */
  video_type?: number
  goods_info?: CourseGoods[]
}

export interface CourseComment {
  avatar_url: string
  nickname: string
  score: Amount
  created_at: string
  content: string
}

export interface SchoolHome {
  bannar_list: { pic_path: string; link: string }[]
  cate_list: { id: number; cate_name: string; logo: string }[]
  group_list: { id: number; group_name: string; course_info: Course[] }[]
  index_title?: string
}

export interface BoughtCourse {
  id: number
  course_id: number
  logo: string
  course_name: string
  introduce: string
  amount: Amount
  /** 1 in either field: the course can't be opened any more. */
  status: number
  is_delete: number
  created_at: string
}

export interface CoursePurchase {
  logo: string
  course_name: string
  introduce: string
  real_pay: Amount
  orderno: string
  pay_type: number
  /** 1: bought by itself; others came with goods. */
  buy_type: number
  created_at: string
  pay_time: string
}

/** A bundle: the buyer of certain goods chooses several courses. */
export interface CourseActivity {
  banners?: string[]
  activity: {
    id: number
    name: string
    /** How many courses the buyer chooses. */
    select_number: number
    good_id: number
  }
  courses?: (Pick<Course, 'id' | 'logo' | 'course_name'> & { /** 1: the member owns the course. */ is_buy: number })[]
}

/** To whom a course is shared. */
export const ShareTarget = { friend: 1, everyone: 2 } as const
export type ShareTarget = (typeof ShareTarget)[keyof typeof ShareTarget]

interface CourseLine {
  id: number
  num: 1
}

interface OneChapter {
  course_id: number
  chapter_id: number
}

interface CoursePayment {
  union_id: number
  pay_type: PayType
  pay_price: Amount
  transaction_password?: string
}

export const courseApi = {
  /** `disable_progress_bar` 1: viewers can't skip parts of a video. */
  settings: endpoint<void, { basic?: { disable_progress_bar: number | string } }>('plugin/course/api/basis/get-config'),
  home: endpoint<void, SchoolHome>('plugin/course/api/home/index'),
  inCategory: endpoint<{ cate_id: number | string; page: number; limit?: number }, PageOf<Course>>(
    'plugin/course/api/home/all-course-in-category',
  ),
  inGroup: endpoint<{ group_id: number; page: number; limit?: number }, PageOf<Course>>(
    'plugin/course/api/home/all-course-in-group',
  ),
  search: endpoint<{ key_word: string }, PageOf<Course>>('plugin/course/api/home/search'),
  detail: endpoint<{ course_id: number }, CourseDetail>('plugin/course/api/course/detail'),
  chapters: endpoint<{ course_id: number }, { list: CourseSection[] }>('plugin/course/api/course/chapter'),
  play: posted<OneChapter, ChapterMedia>('plugin/course/api/course/play'),
  reportDownload: posted<OneChapter, null>('plugin/course/api/course/download'),
  like: change<{ course_id: number; star_status: 0 | 1 }>('plugin/course/api/discuss/thumbs', 'GET'),
  reportShare: endpoint<{ course_id: number }, null>('plugin/course/api/discuss/share'),
  /** Opens a course for a member who has shared it. Not every mall has this entry. */
  openByShare: change<{ course_id: number; relay_type: ShareTarget }, { is_can_play: number }>(
    import.meta.env.MALL_COURSE_RELAY_PATH || (isDemoMall ? 'plugin/course/api/course/relay' : ''),
    'GET',
  ),
  comments: endpoint<{ course_id: number; page: number; limit: number }, PageOf<CourseComment> & { count: number }>(
    'plugin/course/api/discuss/all-discuss',
  ),
  /** `cid` is the course's id. */
  comment: deal<{ cid: number; content: string; score: number; is_anonymous: 0 | 1 }, null>(
    'plugin/course/api/discuss/add-discuss',
  ),
  preview: posted<{ list: CourseLine[] }, { list: (Course & { line_off_price?: Amount })[]; total_price: Amount }>(
    'plugin/course/api/order/to-submit-order',
  ),
  /** Not a `deal`: an unpaid course order reserves nothing. */
  submit: change<{ list: CourseLine[]; remark: string }, { orderno: string }>(
    'plugin/course/api/order/do-submit-order',
  ),
  /** `pay_password_status` 1 asks for the payment password; `is_pay_password` 1 means that the member has set one. */
  toPay: posted<
    { orderno: string },
    { union_id: number; amount: Amount; pay_password_status: number; is_pay_password: number }
  >('plugin/course/api/order/to-pay'),
  pay: deal<CoursePayment, PaymentPayload>('plugin/course/api/payment/do-pay'),
  paidPage: posted<
    { orderno: string },
    {
      pay_sucess_conf?: { is_pay_success_customize: number; pay_success_picture: string; pay_success_text: string }
    }
  >('plugin/course/api/order/success'),
  bought: endpoint<{ page: number }, PageOf<BoughtCourse>>('plugin/course/api/course/course-bought'),
  removeBought: change<{ id: number }>('plugin/course/api/course/del-bought', 'GET'),
  order: endpoint<{ bought_id: number }, CoursePurchase>('plugin/course/api/order/detail'),
  activity: endpoint<{ activity_id: number }, CourseActivity>('plugin/course/api/activity/index'),
}
