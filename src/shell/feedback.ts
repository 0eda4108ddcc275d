import { type Question, questions } from './overlays'

// Loaded with the first message: not part of the first script.
const controls = () => import('./controls').then(({ fetchMessages }) => fetchMessages())

export interface ToastSettings {
  ms?: number
  icon?: 'success' | 'fail'
  /** Keeps the last message if it is still shown, and adds this one below. */
  keepsLast?: boolean
}

let closeLast = () => {}
let last = { message: '', end: 0 }

/** Shows a message for a moment, in place of the last one. */
export function toast(text: string | undefined, { ms, icon, keepsLast }: ToastSettings = {}) {
  const lines = new Set(keepsLast && Date.now() < last.end ? last.message.split('\n') : [])
  const message = [...lines.add(text || '出错啦~')].join('\n')
  // Two seconds, unless the text is too long to be read by then.
  const duration = ms ?? Math.min(Math.max(2000, message.length * 100), 8000)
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
    () => showPlainly(message, duration),
  )
}

/** Shows a message without the controls: they couldn't be loaded, most likely because the network is lost. */
function showPlainly(text: string, ms: number) {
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
    // The tapped button may show that it is loading already.
    const isShown = !text && document.querySelector('.page-frame:not(.covered) .van-button--loading')
    const shown = showLoadingToast({
      message: text ?? '请稍候...',
      className: isShown ? 'silent' : '',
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

export type DialogWords = Omit<Question, 'answer' | 'rows' | 'chosen'>

/**
 * Asks yes or no. Several dialogs wait for one another. The same question isn't asked twice, as by a page that reloads below
 * its dialog: the answer counts for both.
 */
export const confirm = (words: DialogWords) =>
  new Promise<boolean>(resolve => {
    const open = questions.find(({ title, text }) => title === words.title && text === words.text)
    const earlier = open?.answer
    const answer = (row: number) => {
      earlier?.(row)
      // 0 is the confirm button.
      resolve(row === 0)
    }
    if (open) open.answer = answer
    else questions.push({ ...words, answer })
  })
