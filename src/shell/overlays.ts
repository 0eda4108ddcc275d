import { shallowReactive } from 'vue'

/** A dialog or a sheet of rows over the pages; one is shown at a time. */
export interface Question {
  title?: string
  text?: string
  /** Caption of the first button; "确定" unless given. */
  confirm?: string
  /** Caption of the second button; false: there is none. */
  cancel?: string | false
  /** Colour of the first button's caption. */
  colour?: string
  /** With rows it is a sheet to choose from, not a dialog. */
  rows?: string[]
  /** The present choice. */
  chosen?: number
  /** Receives the chosen row, 0 for the confirm button, or `CANCELLED`. */
  answer: (row: number) => void
}

/** The answer to a question that was closed without a choice. */
export const CANCELLED = -1

export const questions: Question[] = shallowReactive([])

export function answer(row: number) {
  questions.shift()?.answer(row)
}

/** Closes the topmost dialog or sheet, as a tap beside it would; false when there is none. */
export function closeTopmost(): boolean {
  if (questions.length) {
    answer(CANCELLED)
    return true
  }
  const zIndexOf = (overlay: HTMLElement) => Number(overlay.style.zIndex) || 0
  // One that fades out is closed already.
  const overlays = [...document.querySelectorAll<HTMLElement>('.phone .van-overlay:not(.van-fade-leave-active)')]
    .filter(overlay => overlay.style.display !== 'none' && !overlay.closest('.page-frame.covered'))
    .sort((a, b) => zIndexOf(b) - zIndexOf(a))
  overlays[0]?.click()
  return overlays.length > 0
}

/** Closes all dialogs and the topmost sheet. */
export function closeAll() {
  while (questions.length) answer(CANCELLED)
  closeTopmost()
}
