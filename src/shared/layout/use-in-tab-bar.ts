import { computed } from 'vue'
import { mallConfig } from '@/session/mall-config'
import type { PagePath } from '@/shell/page-path'

/** Whether a page is one of the mall's tab bar items. */
export const useInTabBar = (page: PagePath) =>
  computed(() => Boolean(mallConfig.value?.navbar?.navs?.some(({ url = '' }) => `/${url}`.includes(`/${page}`))))
