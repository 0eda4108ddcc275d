import { shallowReactive } from 'vue'
import type { furtherIcons } from './further-icons'

/** The icons of the first page are part of the first script. */
const firstIcons = {
  back: 'M15 4.5 7.5 12l7.5 7.5',
  next: 'm9 4.5 7.5 7.5L9 19.5',
  down: 'm5 9 7 7 7-7',
  home: 'M4 11 12 4l8 7M6 9.5V20h12V9.5M10 20v-5.5h4V20',
  share: 'M12 15V4M8 7.5 12 3.5l4 4M5 12v7.5h14V12',
  search: 'M11 18a7 7 0 1 0 0-14 7 7 0 0 0 0 14ZM16 16l4.5 4.5',
} as const

export type IconName = keyof typeof firstIcons | keyof typeof furtherIcons

const icons: Partial<Record<IconName, string>> = shallowReactive({ ...firstIcons })

/** Loads the other icons. */
export const fetchIcons = () =>
  import('./further-icons').then(further => void Object.assign(icons, further.furtherIcons)).catch(() => {})

/** The path of an icon; undefined until it is loaded. */
export const pathOf = (name: IconName) => icons[name] ?? void fetchIcons()
