import './shell/text-zoom'
import { fetchComponent } from './shell/page'
import { prepare, topPage } from './shell/stack'
import { startPhone } from './start'

// A picture that doesn't come leaves its place empty, without the browser's own sign for it.
for (const event of ['error', 'load'])
  addEventListener(
    event,
    ({ target }) => {
      if (target instanceof HTMLImageElement && !target.alt) target.style.visibility = event === 'error' ? 'hidden' : ''
    },
    true,
  )

// Most of what a phone does beside its pages can wait until the first one is seen.
const startServices = () => import('./services').catch(() => setTimeout(startServices, 5000))
function goOn() {
  // Most first taps lead to a goods page: it shall be there by then, and with it the shop's rows of the page table.
  // Asked for here, it doesn't wait for the pieces of the services, which come in several waves.
  prepare('pages/goods/detail').catch(() => {})
  void startServices()
}

async function start() {
  // The browsers inside other apps are some years behind.
  if (!('toSorted' in [])) await import('./shell/older-browsers')
  await startPhone('#app')
  // The page of a link comes in many files of its own: on a slow network these would have to wait for one another.
  await fetchComponent(topPage()!.page).catch(() => {})
  setTimeout(goOn, 1000)
}
// A start that fails is told by index.html.
void start()
