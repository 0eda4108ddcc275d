import { type Chapter, CourseAccess, type CourseDetail, SellType } from '@/server/course'
import { isOn } from '@/shared/blocks/flag'

export interface Rights {
  /** All chapters can be played; otherwise only the free ones. */
  isOpen: boolean
  /** Shown in place of the player. */
  lockText: string
  /** What opens the course. */
  opensBy?: 'buying' | 'sharing'
}

/** What the member can do with a course. */
export function rightsOf({ course, is_bought, is_can_play }: CourseDetail): Rights {
  const access = Number(is_can_play)
  const isForAll = course.sell_type === SellType.levels && Number(course.allow_member_levels) === 0
  const isGranted =
    (course.sell_type === SellType.levels || course.sell_type === SellType.sharing) && access === CourseAccess.open
  if (Number(is_bought) || isForAll || isGranted) return { isOpen: true, lockText: '' }
  if (access === CourseAccess.opensBySharing) return { isOpen: false, lockText: '暂无权限观看', opensBy: 'sharing' }
  if (course.sell_type === SellType.levels) return { isOpen: false, lockText: '指定会员可观看' }
  return { isOpen: false, lockText: '购买课程继续观看', opensBy: 'buying' }
}

export const mayPlay = ({ isOpen }: Rights, chapter: Chapter | undefined) =>
  !!chapter && (isOpen || isOn(chapter.can_see))
