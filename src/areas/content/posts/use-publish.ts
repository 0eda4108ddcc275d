import { chooseRow } from '@/shell/choose'
import type { PagePath } from '@/shell/page-path'
import { usePage } from '@/shell/use-page'

const kinds = ['video', 'image'] as const

/** Lets the member choose video or pictures, then opens the form. */
export function usePublish(form: PagePath) {
  const { push } = usePage()
  return async () => {
    const row = await chooseRow(['视频', '图文'])
    if (row !== undefined) await push(form, { name: kinds[row]! })
  }
}
