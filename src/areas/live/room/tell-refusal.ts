import { isRefusal } from '@/shared/requests/refusals'
import { confirm } from '@/shell/feedback'

/** Shows in a dialog why the mall has refused; a toast would be lost over the picture. Throws any other error again. */
export async function tellRefusal(error: unknown) {
  if (!isRefusal(error)) throw error
  await confirm({ title: '提示', text: error.hasReason ? error.msg : '网络开小差啦~', cancel: false })
}
