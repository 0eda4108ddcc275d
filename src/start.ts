import { createApp } from 'vue'
import { page as homePage } from '@/areas/home/home-page'
import { fetchMallConfig } from '@/session/mall-config'
import { watchMember } from '@/session/member'
import { isId, isLogin, returnToOwnMall, session } from '@/session/session'
import { parseAddress, withoutTrailingText } from '@/shell/address'
import { startStack, stopStack } from '@/shell/history'
import Phone from '@/shell/Phone.vue'
import { back, fetchRowsWith, showLoadError, pageTable } from '@/shell/stack'
import { leftTab, storedInTab } from '@/shell/storage'
import { sharing } from '@/shell/use-page'
import '@/shell/style.css'

// Home is part of the first script; an area's rows are loaded when one of its pages is opened.
pageTable['pages/index/index'] = homePage
fetchRowsWith(path => import('./page-table').then(table => table.fetchRow(path)))

/** Stores the member who has shared the link: not every page reads `pid` itself. */
function storeReferrer() {
  const { pid = '' } = { ...parseAddress(location.search).query, ...parseAddress(location.hash.slice(1)).query }
  const referrer = withoutTrailingText(pid)
  if (isId(referrer)) session.referrer.set(referrer)
}

/** For a link that is opened while the client runs: it has no state, unlike the client's own entries in the history. */
function onLink({ state }: PopStateEvent) {
  if (state) return
  storeReferrer()
  // A login after this must not lead to an earlier link.
  session.wayBack.remove()
}

/** Runs once at each start. */
function launch() {
  // A login that was given up in the messaging app has left an address. A later login must not lead there.
  if (!location.hash.startsWith('#/pages/public/')) session.wayBack.remove()
  // Not after a reload, which goes on where it was.
  if (!(history.state as { pages?: unknown } | null)?.pages) {
    // An earlier link may have opened another mall in this tab.
    returnToOwnMall()
    // With a `code` in the address, the messaging app returns from its login, which still needs the value.
    if (!/[?&]code=/.test(location.search)) session.openedByVisitor.set(!isLogin())
    // The link of an article without a sharer removes an earlier one.
    if (location.hash.startsWith('#/pages/article/detail')) session.referrer.remove()
  }
  storeReferrer()
  void fetchMallConfig()
}

/** Mounts the client in an element; returns a function that unmounts it. */
export async function startPhone(into: string | Element) {
  const app = createApp(Phone)
  app.config.errorHandler = error => console.error(error)
  app.provide(sharing, writeCard =>
    import('@/session/share').then(share => share.shareCard(writeCard)).catch(showLoadError),
  )
  // After Android has ended the whole browser, the tab gets back what it had stored: see keep-tab.ts.
  const copy = leftTab.get()?.[history.state?.id]
  if (copy && !sessionStorage.length) Object.assign(sessionStorage, copy)
  const stopWatching = watchMember()
  addEventListener('popstate', onLink)
  launch()
  await startStack()
  // Before anything is drawn: the page of a deal without an answer must not be used again.
  if (storedInTab('deal').get())
    await import('@/session/lost-deal')
      .then(deals => deals.showLostDeal())
      .catch(error => {
        back()
        showLoadError(error)
      })
  app.mount(into)
  return () => {
    app.unmount()
    removeEventListener('popstate', onLink)
    stopWatching()
    stopStack()
  }
}
