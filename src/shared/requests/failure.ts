import { LOGIN_NEEDED } from '@/server/endpoint'
import { emptyAnswerCount, Refused, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'

/** Why something can't be shown. `kind` decides which button is offered. */
export interface Failure {
  kind: 'login' | 'refused' | 'network' | 'mistake'
  text: string
}

/** The mall has no such record. */
export const notFound: Failure = { kind: 'refused', text: '没有找到' }

/**
 * Called before a request. Returns a function that tells whether an error was caused by an answer without data, from
 * which the page tried to read a field.
 */
export function watchForEmptyAnswer() {
  const countBefore = emptyAnswerCount()
  return (error: unknown) => {
    const isMissing = error instanceof TypeError && emptyAnswerCount() !== countBefore
    // A bug in the page would look the same, so the error is logged.
    if (isMissing) console.error(error)
    return isMissing
  }
}

export function failureOf(error: unknown): Failure {
  if (error instanceof Refused)
    return error.code === LOGIN_NEEDED
      ? { kind: 'login', text: '登录后才能查看' }
      : { kind: 'refused', text: error.msg }
  if (error instanceof Unanswered) return { kind: 'network', text: error.msg }
  console.error(error)
  return { kind: 'mistake', text: '出错啦~' }
}

/**
 * The failure of an update, while older data stays on the page. While the page `isOnTop`, also shows a toast, since the
 * note beside the data may lie outside the screen. The toast is added to one that is still shown, such as the mall's
 * answer to a tap.
 */
export function failureOverOld(error: unknown, isOnTop: boolean): Failure {
  const failure = failureOf(error)
  const text = failure.kind === 'refused' ? failure.text : '未能更新，显示的可能不是最新内容'
  if (isOnTop && failure.kind !== 'login') toast(text, { keepsLast: true })
  return failure
}
