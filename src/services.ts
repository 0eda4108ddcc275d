import { broadcast } from '@/session/announcements'
import { loginAfterShare } from '@/session/login-prompt'
import { appUpdate } from '@/session/update'
import { fetchIcons } from '@/shell/icons'
import '@/shell/keyboard'
import '@/shell/translation'

/* What can wait until the first page is seen. Nothing here waits for anything else. */

// With a mouse the controls would be stiff: they answer to fingers. Many a laptop has both.
if (!('ontouchstart' in window) || matchMedia('(any-pointer: fine)').matches) void import('@/shell/mouse')
void loginAfterShare()
void broadcast()
void appUpdate()

void fetchIcons()
// What tells of a lost network can't come through it.
import('@/shell/feedback-controls').catch(() => {})
import('@/shell/Questions.vue').catch(() => {})
import('@/shared/layout/open-tab').catch(() => {})
// Some browsers forget a tap while a script comes, and then copy nothing.
import('@/session/share').catch(() => {})
