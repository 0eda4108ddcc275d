import './shell/text-zoom'
import { fetchComponent } from './shell/page'
import { preload, topPage } from './shell/stack'
import { startPhone } from './start'

// Hides pictures that can't be loaded, unless they have an `alt` text: browsers would show a broken one. Listens on the
// document, since the window isn't told of a picture's `load`.
for (const event of ['error', 'load'])
  document.addEventListener(
    event,
    ({ target }) => {
      if (target instanceof HTMLImageElement && !target.alt) target.style.visibility = event === 'error' ? 'hidden' : ''
    },
    true,
  )

// Loads what the first page can do without. On a bad network it tries again every five seconds.
const startServices = () => import('./services').catch(() => setTimeout(startServices, 5000))
function loadMore() {
  // Most first taps open a product: this loads its page and the shop's rows of the page table.
  // Before the services, which load in several rounds.
  preload('pages/goods/detail').catch(() => {})
  void startServices()
}

async function start() {
  // Browsers inside other apps are some years old.
  if (!('toSorted' in [])) await import('./shell/older-browsers')
  await startPhone('#app')
  // A page that a link opens has many files: on a slow network those of `loadMore` would delay them.
  await fetchComponent(topPage()!.page).catch(() => {})
  setTimeout(loadMore, 500)
}
// index.html shows a start that fails. It can't listen for rejected promises: browsers inside other apps add scripts of
// their own, which leave some.
start().catch((error: unknown) => {
  dispatchEvent(new Event('startfailed'))
  throw error
})
