import { savesFiles } from '@/shell/download'
import { must } from './use-action'

/** Ends an action where the browser downloads no files. */
export const mustSaveFiles = () => must(savesFiles(), '这里无法下载文件，请在其他浏览器中打开后下载')
