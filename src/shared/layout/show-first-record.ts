import { nextTick } from 'vue'

/** After a tap on a tab: scrolls back to the first record, if the tabs stick to the top over a later one. */
export async function showFirstRecord(tab: Element) {
  // Another tab may have more or fewer filters above its list.
  await nextTick()
  const scroller = tab.closest('.scroller')
  // The tabs themselves stick, or a header around them.
  let bar: HTMLElement | undefined
  for (let element: Element | null = tab; element && element !== scroller; element = element.parentElement) {
    const { position, display } = getComputedStyle(element)
    if (position === 'sticky' && display !== 'contents') bar = element as HTMLElement
  }
  if (!scroller || !bar) return
  const top = bar.getBoundingClientRect().top
  bar.style.position = 'static'
  const topWithoutSticking = bar.getBoundingClientRect().top
  bar.style.position = ''
  if (topWithoutSticking < top) scroller.scrollBy({ top: topWithoutSticking - top, behavior: 'instant' })
}
