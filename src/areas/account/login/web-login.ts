import { ref } from 'vue'
import { identityApi } from '@/server/identity'
import { leaveLogin } from '@/session/login-prompt'
import { startSession } from '@/session/profile'
import { askMall } from '@/session/request'
import { isLogin, session } from '@/session/session'
import { mallId } from '@/settings'
import { useAction } from '@/shared/requests/use-action'
import { isWeChat } from '@/shell/payment'
import { addressOf, stack } from '@/shell/stack'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'

/** The messaging app's authorization page, and the mall's id there. */
const authorizationPage: string = import.meta.env.MALL_WEB_LOGIN ?? ''
const appId: string = import.meta.env.MALL_WEB_LOGIN_APP ?? ''

/** A random text in the return address. A code that comes back without it may belong to another person's link. */
const mark = storedInTab<string>('web_login')

/** Reads the code before the "#" of the return address and removes it there: it works only once. */
function takeCode() {
  const parameters = new URLSearchParams(location.search)
  const code = parameters.get('code')
  if (code) history.replaceState(history.state, '', location.pathname + location.hash)
  const isOurs = parameters.get('mark') === mark.get()
  mark.remove()
  return isOurs && code
}

/** The key of a login that still needs a phone number. */
let pendingKey: string | undefined

/** Accepts only the key of a login started here. A key from a link would bind the number to another account. */
export const keyOfThisLogin = (key?: string) => (key && key === pendingKey ? key : '')

/** In the messaging app's browser members log in with their account there. */
export function useWebLogin() {
  const { query, isOnTop, replace } = usePage()
  const isLeaving = ref(false)

  /** Logs in with the code that the messaging app's page has put into the address. */
  const enter = useAction(async (code: string) => {
    // A contest's player has shared the link: the mall counts the new member for them.
    if (query.pk_share_user_id)
      session.contest.set({ share_user_id: query.pk_share_user_id, activity_id: query.pk_activity_id ?? '' })
    const contest = session.contest.get() ?? { share_user_id: '', activity_id: '' }
    const question = { code, mall_id: mallId, ...contest }
    const {
      access_token = '',
      config,
      key,
    } = await askMall(identityApi.messagingAppLogin, question, { showsMessage: true })
    pendingKey = key?.trim()
    const token = access_token.trim()
    // 1: a login without a token needs a phone number first.
    if (!token && config?.all_network_enable === 1)
      return void (await replace('pages/public/bind', { key: pendingKey }))
    await startSession(token)
    if (isOnTop()) await leaveLogin()
  })

  function start() {
    isLeaving.value = true
    const newMark = crypto.getRandomValues(new Uint32Array(4)).join('')
    mark.set(newMark)
    // The open pages are lost on the way.
    const below = stack.at(-2)
    if (below && !session.wayBack.get()) session.wayBack.set(addressOf(below))
    const returnAddress = new URL(location.href)
    returnAddress.searchParams.set('mark', newMark)
    const contest = session.contest.get()
    const joint = returnAddress.hash.includes('?') ? '&' : '?'
    const contestQuery = contest
      ? `${joint}pk_share_user_id=${contest.share_user_id}&pk_activity_id=${contest.activity_id}`
      : ''
    const authorization = new URLSearchParams({
      appid: appId,
      connect_redirect: '1',
      redirect_uri: returnAddress.href + contestQuery,
      response_type: 'code',
      scope: 'snsapi_userinfo',
      state: String(mallId),
    })
    location.replace(`${authorizationPage}?${authorization}#wechat_redirect`)
  }

  const isOffered = isWeChat() && Boolean(authorizationPage && appId)
  if (isWeChat() && !isLogin()) {
    const code = takeCode()
    if (code) void enter(code)
    else if (isOffered) start()
  }

  return {
    isOffered,
    start,
    /** A login is in progress: the form is hidden. */
    isRunning: () => isLeaving.value || enter.busy,
  }
}
