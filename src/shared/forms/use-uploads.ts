import { inject, type InjectionKey, onScopeDispose, provide, type Ref } from 'vue'
import { must } from '@/shared/requests/use-action'

export type UploadStatus = 'done' | 'uploading' | 'failed'
type Grid = Readonly<Ref<UploadStatus | undefined>>

const form: InjectionKey<Set<Grid>> = Symbol('form')

/**
 * For a form with pictures: every `UploadGrid` inside reports to it. What it returns stands before the sending, and
 * ends the action while a picture is on its way or has failed.
 */
export function useUploads(failed = '有图片上传失败，请重新上传或删除') {
  const grids = new Set<Grid>()
  provide(form, grids)
  return function mustHaveArrived() {
    const states = [...grids].map(status => status.value)
    must(!states.includes('uploading'), '图片正在上传，请稍候')
    must(!states.includes('failed'), failed)
  }
}

/** Tells the form around it how the pictures stand. */
export function reportUploads(status: Grid) {
  const grids = inject(form, undefined)
  grids?.add(status)
  onScopeDispose(() => grids?.delete(status))
}
