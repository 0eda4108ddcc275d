import { computed } from 'vue'
import { barColours, colours } from '@/session/mall-config'
import { isDark } from '@/shell/colour'
import { usePage } from '@/shell/use-page'

/** The background of a head that is one surface with a coloured title bar; there is none below a white one. */
export function useBarColour() {
  const { window } = usePage()
  return computed(() => {
    const bar = (window.branded === true && barColours.value[0]) || window.bar || '#fff'
    return isDark(bar) ? (bar === 'theme' ? 'var(--theme)' : bar) : undefined
  })
}

/** The mall's picture, as the background of a head; there is none where the page isn't `branded`, or the mall has none. */
export function useHeadPicture() {
  const { window } = usePage()
  return computed(() => {
    const { imgUrl } = colours.value
    return window.branded && imgUrl ? `url(${JSON.stringify(imgUrl)}) center / cover` : undefined
  })
}
