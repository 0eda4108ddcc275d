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

/**
 * The mall's picture, as the background of a head, with a colour below it that carries white words until it is there.
 * There is none where the page isn't `branded`, or the mall has none.
 */
export function useHeadPicture() {
  const { window } = usePage()
  const barColour = useBarColour()
  return computed(() => {
    const { imgUrl } = colours.value
    if (!window.branded || !imgUrl) return
    return `${barColour.value ?? 'var(--theme)'} url(${JSON.stringify(imgUrl)}) center / cover`
  })
}
