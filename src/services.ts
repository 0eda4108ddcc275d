import { startAnnouncements } from '@/session/announcements'
import { loginAfterShare } from '@/session/login-prompt'
import { offerUpdate } from '@/session/update'
import { fetchMessages, fetchQuestions } from '@/shell/controls'
import { fetchIcons } from '@/shell/icons'
import '@/shell/keyboard'
import '@/shell/translation'

/* Starts what the first page can do without. The parts don't depend on one another. */

// Vant's controls react to touch events only. Many laptops have a touch screen and a mouse.
if (!('ontouchstart' in window) || matchMedia('(any-pointer: fine)').matches) void import('@/shell/mouse')
// Asks visitors who came by a shared link to log in, if the mall demands it.
void loginAfterShare()
// Announces payments that the member receives.
void startAnnouncements()
void offerUpdate()

void fetchIcons()
// The controls that show messages and questions. Once the network is lost, it is too late to load them.
fetchMessages().catch(() => {})
fetchQuestions().catch(() => {})
// For the first tap on the tab bar.
import('@/shared/layout/open-tab').catch(() => {})
// Browsers share and copy only right after a tap: loading this first could take too long.
import('@/session/share').catch(() => {})
