import { isOn } from '@/shared/blocks/flag'
import type { Chapter, CourseDetail } from '@/server/course'

export interface Rights {
  /** All chapters may be played; else those that are there to be tried. */
  isOpen: boolean
  /** Stands where the film would be. */
  lock: string
  /** What opens it: nothing here where only a higher level does. */
  by?: 'buying' | 'sharing' | 'level'
}

const MEMBERS = 2
const SHARING = 4

/** What a member may do with a course, from how it is sold and what the mall says of them. */
export function rightsOf({ course, is_bought, is_can_play }: CourseDetail): Rights {
  const state = Number(is_can_play)
  const forAll = course.sell_type === MEMBERS && Number(course.allow_member_levels) === 0
  const unlocks = [MEMBERS, SHARING].includes(course.sell_type) && state === 1
  if (Number(is_bought) || forAll || unlocks) return { isOpen: true, lock: '' }
  if (state === 4) return { isOpen: false, lock: '暂无权限观看', by: 'sharing' }
  if (course.sell_type === MEMBERS) return { isOpen: false, lock: '指定会员可观看', by: 'level' }
  return { isOpen: false, lock: '购买课程继续观看', by: 'buying' }
}

export const mayPlay = ({ isOpen }: Rights, chapter: Chapter | undefined) =>
  !!chapter && (isOpen || isOn(chapter.can_see))
