import { broadcast } from '@/session/announcements'
import { loginAfterShare } from '@/session/login-prompt'
import { tellOfLostDeal } from '@/session/lost-deal'
import { appUpdate } from '@/session/update'
import { fetchIcons } from '@/shell/icons'
import '@/shell/keyboard'
import { prepare } from '@/shell/stack'

/* What can wait until the first page is seen. Nothing here waits for anything else. */

// With a mouse the controls would be stiff: they answer to fingers.
if (!('ontouchstart' in window)) void import('@/shell/mouse')
void tellOfLostDeal()
void loginAfterShare()
void broadcast()
void appUpdate()

// Most first taps lead to a goods page: it shall be there by then, and with it the shop's rows of the page table.
// What tells of a lost network can't come through it.
prepare('pages/goods/detail').catch(() => {})
void fetchIcons()
import('@/shell/feedback-controls').catch(() => {})
// Some browsers forget a tap while a script comes, and then copy nothing.
import('@/session/share').catch(() => {})
