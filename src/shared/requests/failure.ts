import { LOGIN_NEEDED } from '@/server/endpoint'
import { emptyAnswerCount, Refused, Unanswered } from '@/session/request'
import { toast } from '@/shell/feedback'

/** Why something can't be shown, and with that what the member can do about it. */
export interface Failure {
  kind: 'login' | 'refused' | 'network' | 'mistake'
  text: string
}

/** The mall has no such record. */
export const notFound: Failure = { kind: 'refused', text: '没有找到' }

/** Begun before a question: whether an error came of an answer that was empty, in which the page looked for something. */
export function lookOut() {
  const before = emptyAnswerCount()
  return (error: unknown) => {
    const isMissing = error instanceof TypeError && emptyAnswerCount() !== before
    // A slip in the page looks the same.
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
 * The same for what could not be renewed. The note beside the old data may lie outside the screen; what the mall has
 * just said of a tap stays readable.
 */
export function failureOverOld(error: unknown): Failure {
  const failure = failureOf(error)
  const text = failure.kind === 'refused' ? failure.text : '未能更新，显示的可能不是最新内容'
  if (failure.kind !== 'login') toast(text, { adds: true })
  return failure
}
