import { computed } from 'vue'
import { barColours, colours } from '@/session/mall-config'
import { isDark } from '@/shell/colour'
import { usePage } from '@/shell/use-page'

/** The background of a page header that continues a dark title bar; undefined for a light bar. */
export function useBarColour() {
  const { pageWindow } = usePage()
  return computed(() => {
    const [mallsColour] = barColours.value
    // `branded` may also be "pictureOnly": such a page has the mall's picture, but a title bar in its own colour.
    const bar = (pageWindow.branded === true && mallsColour) || pageWindow.titleBar || '#fff'
    // 'theme' stands for the mall's main colour.
    return isDark(bar) ? (bar === 'theme' ? 'var(--theme)' : bar) : undefined
  })
}

/**
 * The mall's picture as the background of a page header, with a dark colour for white text until the picture has loaded.
 * Undefined if the page isn't `branded` or the mall has no picture.
 */
export function useHeadPicture() {
  const { pageWindow } = usePage()
  const barColour = useBarColour()
  return computed(() => {
    const { imgUrl } = colours.value
    if (!pageWindow.branded || !imgUrl) return
    return `${barColour.value ?? 'var(--theme)'} url(${JSON.stringify(imgUrl)}) center / cover`
  })
}
