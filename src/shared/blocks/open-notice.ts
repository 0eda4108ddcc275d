import type { NoticeBlock } from '@/server/page-block'
import { openSheet } from '@/shell/sheet'

/** Shows the whole text of a notice. */
export const openNotice = (value: NoticeBlock) => openSheet(() => import('./NoticeDialog.vue'), { value })
