import { createApp } from 'vue'
import { page as homePage } from '@/areas/home/home-page'
import { watchMember } from '@/session/member'
import { isId, returnToOwnMall, session } from '@/session/session'
import { fetchMallConfig } from '@/session/mall-config'
import { parseAddress } from '@/shell/address'
import Phone from '@/shell/Phone.vue'
import { startStack, stopStack } from '@/shell/history'
import { back, fetchRowsWith, onLost, pageTable } from '@/shell/stack'
import { storedInTab } from '@/shell/storage'
import { sharing } from '@/shell/use-page'
import '@/shell/style.css'

// The home page stands from the start; the rows of an area come with the first step into it.
pageTable['pages/index/index'] = homePage
fetchRowsWith(path => import('./page-table').then(table => table.fetchRow(path)))

/** What happens once a start, while the first page already stands; nothing here waits for anything else. */
function launch() {
  const { pid } = { ...parseAddress(location.search).query, ...parseAddress(location.hash.slice(1)).query }
  if (isId(pid)) session.pid.set(pid!)
  // A reload goes on where it was.
  if (!(history.state as { pages?: unknown } | null)?.pages) returnToOwnMall()
  void fetchMallConfig()
}

/** Puts the phone into an element of the document; returns what takes it out again. */
export async function startPhone(into: string | Element) {
  const app = createApp(Phone)
  app.config.errorHandler = error => console.error(error)
  app.provide(sharing, written => import('@/session/share').then(share => share.shareCard(written)).catch(onLost))
  const stopWatching = watchMember()
  launch()
  await startStack()
  // Drawn first, the page of a deal without an answer could be used again.
  if (storedInTab('deal').get())
    await import('@/session/lost-deal')
      .then(deals => deals.tellOfLostDeal())
      .catch(error => {
        back()
        onLost(error)
      })
  app.mount(into)
  return () => {
    app.unmount()
    stopWatching()
    stopStack()
  }
}
