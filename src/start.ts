import { createApp } from 'vue'
import { page as homePage } from '@/areas/home/home-page'
import { watchMember } from '@/session/member'
import { isId, isLogin, returnToOwnMall, session, tabsDesk } from '@/session/session'
import { fetchMallConfig } from '@/session/mall-config'
import { parseAddress, withoutWords } from '@/shell/address'
import Phone from '@/shell/Phone.vue'
import { startStack, stopStack } from '@/shell/history'
import { back, fetchRowsWith, onLost, pageTable } from '@/shell/stack'
import { storedInTab } from '@/shell/storage'
import { sharing } from '@/shell/use-page'
import '@/shell/style.css'

// The home page stands from the start; the rows of an area come with the first step into it.
pageTable['pages/index/index'] = homePage
fetchRowsWith(path => import('./page-table').then(table => table.fetchRow(path)))

/** Every shared link names who sent it, and not every page looks for that. */
function keepInviter() {
  const { pid = '' } = { ...parseAddress(location.search).query, ...parseAddress(location.hash.slice(1)).query }
  const inviter = withoutWords(pid)
  if (isId(inviter)) session.pid.set(inviter)
}

/** A further link that the browser opens in this window; all other entries of its history are the client's. */
function onLink({ state }: PopStateEvent) {
  if (state) return
  keepInviter()
  // A login that is still open below would lead the next one to the link before.
  session.wayBack.remove()
}

/** What happens once a start, while the first page already stands; nothing here waits for anything else. */
function launch() {
  tabsDesk.mchId = undefined
  keepInviter()
  // A reload goes on where it was.
  if (!(history.state as { pages?: unknown } | null)?.pages) {
    returnToOwnMall()
    // The messaging app's login goes on with a code; one that was given up here long ago leads nowhere any more.
    if (!/[?&]code=/.test(location.search)) {
      session.wayBack.remove()
      session.isVisitors.set(!isLogin())
    }
  }
  void fetchMallConfig()
}

/** Puts the phone into an element of the document; returns what takes it out again. */
export async function startPhone(into: string | Element) {
  const app = createApp(Phone)
  app.config.errorHandler = error => console.error(error)
  app.provide(sharing, written => import('@/session/share').then(share => share.shareCard(written)).catch(onLost))
  const stopWatching = watchMember()
  addEventListener('popstate', onLink)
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
    removeEventListener('popstate', onLink)
    stopWatching()
    stopStack()
  }
}
