import { inject, type InjectionKey, onScopeDispose, provide, type Ref } from 'vue'
import { must } from '@/shared/requests/use-action'

export type UploadStatus = 'done' | 'uploading' | 'failed'
type GridStatus = Readonly<Ref<UploadStatus | undefined>>

/** The states of all grids in a form. */
const gridsKey: InjectionKey<Set<GridStatus>> = Symbol('grids')

/**
 * For forms with pictures: every `UploadGrid` inside reports its state. Returns a function to call before sending: it ends
 * the action while a picture is uploading or has failed.
 */
export function useUploads(failed = '有图片上传失败，请重新上传或删除') {
  const grids = new Set<GridStatus>()
  provide(gridsKey, grids)
  return function mustHaveArrived() {
    const states = [...grids].map(status => status.value)
    must(!states.includes('uploading'), '图片正在上传，请稍候')
    must(!states.includes('failed'), failed)
  }
}

/** Reports the state of the uploads to the form around the grid. */
export function reportUploads(status: GridStatus) {
  const grids = inject(gridsKey, undefined)
  grids?.add(status)
  onScopeDispose(() => grids?.delete(status))
}
