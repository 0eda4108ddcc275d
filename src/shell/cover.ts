import { watch } from 'vue'
import { showLoading } from './feedback'
import { topPage } from './stack'

/** Covers the page in front until the returned function is called, but no other one that opens in between. */
export function cover(text?: string) {
  const uncover = showLoading(text)
  const stop = watch(topPage, uncover, { flush: 'sync' })
  return () => {
    stop()
    uncover()
  }
}
