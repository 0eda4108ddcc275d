import { isWeChat } from '@/shell/payment'
import { must } from './use-action'

/** Ends an action in the messaging app's own browser: it downloads no files, and doesn't say so. */
export const mustSaveFiles = () => must(!isWeChat(), '微信内无法下载文件，请点右上角“…”，在浏览器中打开后下载')
