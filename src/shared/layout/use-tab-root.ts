import { computed } from 'vue'
import { mallConfig } from '@/session/mall-config'
import type { PagePath } from '@/shell/page-path'

/** Whether the mall has given a page a place in the bar at the foot. */
export const useTabRoot = (page: PagePath) =>
  computed(() => Boolean(mallConfig.value?.navbar?.navs?.some(({ url }) => url?.includes(`/${page}`))))
