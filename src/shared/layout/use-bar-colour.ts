import { computed } from 'vue'
import { isDark } from '@/shell/colour'
import { usePage } from '@/shell/use-page'

/** The background of a head that is one surface with a coloured title bar; there is none below a white one. */
export function useBarColour() {
  const { window } = usePage()
  return computed(() => {
    const { bar = '#fff' } = window
    return isDark(bar) ? (bar === 'theme' ? 'var(--theme)' : bar) : undefined
  })
}
