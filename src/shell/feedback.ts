import { questions } from './overlays'

// The controls for this are fetched with the first word the shell has to say.
const controls = () => import('./feedback-controls')

export interface ToastSettings {
  ms?: number
  icon?: 'success' | 'fail'
  /** Stands below what was said last, until that has been read. */
  adds?: boolean
}

let closeLast = () => {}
let last = { message: '', end: 0 }

/** Says something for a moment, in place of what was said last. */
export function toast(text: string | undefined, { ms, icon, adds }: ToastSettings = {}) {
  const said = new Set(adds && Date.now() < last.end ? last.message.split('\n') : [])
  const message = [...said.add(text || '出错啦~')].join('\n')
  // Slow readers manage five characters a second.
  const duration = ms ?? Math.min(Math.max(2000, 1000 + message.length * 200), 8000)
  last = { message, end: Date.now() + duration }
  void controls().then(
    ({ showToast }) => {
      closeLast()
      const shown = showToast({
        message,
        duration,
        type: icon ?? 'text',
        teleport: '.phone',
        wordBreak: 'break-word',
      })
      closeLast = () => shown.close()
    },
    () => sayPlainly(message, duration),
  )
}

/** The network was lost before the controls were here: that most of all has to be said. */
function sayPlainly(text: string, ms: number) {
  closeLast()
  const line = document.createElement('p')
  line.className = 'plain-toast'
  line.role = 'alert'
  line.textContent = text
  document.querySelector('.phone')!.append(line)
  closeLast = () => line.remove()
  setTimeout(closeLast, ms)
}

/** Covers the screen until the returned function is called. */
export function showLoading(text?: string): () => void {
  let close: (() => void) | null = () => {}
  void controls().then(({ showLoadingToast }) => {
    if (!close) return
    // Once is enough: the button that was tapped may turn a ring already.
    const isSaid = !text && document.querySelector('.page-frame:not(.covered) .van-button--loading')
    const shown = showLoadingToast({
      message: text ?? '请稍候...',
      className: isSaid ? 'silent' : '',
      duration: 0,
      forbidClick: true,
      teleport: '.phone',
    })
    close = () => shown.close()
  })
  return () => {
    close?.()
    close = null
  }
}

export interface DialogWords {
  title?: string
  text?: string
  confirm?: string
  cancel?: string | false
  colour?: string
}

/** Asks yes or no; several questions wait for one another. */
export const confirm = (words: DialogWords) =>
  new Promise<boolean>(resolve => questions.push({ ...words, answer: row => resolve(row === 0) }))
