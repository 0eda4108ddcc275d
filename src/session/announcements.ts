import { announcementApi, NOTHING_NEW } from '@/server/announcement'
import { playSound } from '@/shell/audio'
import { stored } from '@/shell/storage'
import { userInfo } from './member'
import { refreshProfile } from './profile'
import { request } from './request'
import { isLogin } from './session'

const pause = () => new Promise(next => setTimeout(next, 2000))
const isWanted = () => userInfo.value?.enable_broadcast === 1

let polling = false

/** The id of the last announcement that was heard, in any tab. */
const heard = stored<number>('announcement')

/** Announces each payment that the member receives, while they have that switched on. One loop serves all calls. */
export async function startAnnouncements() {
  // Visitors receive no payments, and must not be asked to log in.
  if (!isLogin()) return
  await refreshProfile({ background: true })
  if (polling) return
  polling = true
  await poll().finally(() => (polling = false))
}

async function poll() {
  let failures = 0
  while (isWanted()) {
    const latest = request(announcementApi.latest, { v: Date.now() }, { background: true })
    const reply = await latest.catch(() => undefined)
    if (!reply) {
      // Tries again at once after the first failure, then with pauses.
      if (++failures > 1) await pause()
      continue
    }
    failures = 0
    if (reply.code === 0) {
      const { id, url } = reply.data
      const last = heard.get()
      // Another tab is playing it, or the mall doesn't know yet that it was played. Heard twice, it would sound like
      // two payments.
      if (last === id) await pause()
      // The browser may wait for a tap: by then another tab may have announced it.
      else
        await playSound(
          url,
          () => heard.get() === last,
          () => heard.set(id),
        )
      const marked = request(announcementApi.markPlayed, { broadcast_id: id }, { background: true })
      // Goes on without an answer, too. The mall may then send the same announcement again, which isn't played twice.
      if (!(await marked.catch(() => undefined))) await pause()
    } else if (reply.code === NOTHING_NEW) await pause()
    else return
  }
}
