import { isWeChat } from '@/shell/payment'
import { must } from './use-action'

/** Ends an action in the messaging app's own browser: it downloads no files, and doesn't say so. */
export const mustSaveFiles = () => must(!isWeChat(), '这里不能下载文件，请点右上角“…”，用浏览器打开后再下载')
