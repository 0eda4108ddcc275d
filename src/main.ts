import './shell/older-browsers'
import './shell/text-zoom'
import { prepare } from './shell/stack'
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

void startPhone('#app')
// Most of what a phone does beside its pages can wait until the first one is seen.
const startServices = () => import('./services').catch(() => setTimeout(startServices, 5000))
setTimeout(() => {
  // Most first taps lead to a goods page: it shall be there by then, and with it the shop's rows of the page table.
  // Asked for here, it doesn't wait for the pieces of the services, which come in several waves.
  prepare('pages/goods/detail').catch(() => {})
  void startServices()
}, 1000)
