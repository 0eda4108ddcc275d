import { endpoint, type PageOf } from './endpoint'

/** What a course card shows. */
export interface Course {
  id: number
  logo: string
  name: string
  /** Stands in where there is no `name`. */
  course_name?: string
  introduce: string
  /** 1: for money; 2: for certain members; 3: free. */
  sell_type: number
  price: string
  views: number | string
}

/** The business school. */
export const curriculum = {
  cateList: endpoint<{ cate_id: number | string; page: number }, PageOf<Course>>(
    'plugin/course/api/home/all-course-in-category',
  ),
}
