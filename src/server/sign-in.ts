import { deal, posted } from './endpoint'

export interface SignInDay {
  /** 2026-12-23 */
  date: string
  day: number
  is_sign: number
}

export interface SignInMonth {
  /** Consecutive days up to today or yesterday. */
  continue_day: number
  /** All days of the month. */
  sign_in_day: SignInDay[]
  /** `rule` is HTML. */
  config: { rule: string }
}

/** Daily sign-in, which earns points. */
export const signInApi = {
  /** `month` looks like 2026-12. */
  month: posted<{ month: string }, SignInMonth>('plugin/sign_in/api/index/index'),
  signIn: deal<void, null>('plugin/sign_in/api/index/user-sign-in'),
}
