import { deal, endpoint } from './endpoint'

export interface SignInDay {
  /** 2026-12-23 */
  date: string
  day: number
  is_sign: number
}

export interface SignInMonth {
  /** Days in a row, up to now. */
  continue_day: number
  /** Every day of the month. */
  sign_in_day: SignInDay[]
  /** `rule`: HTML. */
  config: { rule: string }
}

/** Points for whoever comes by every day. */
export const signInApi = {
  /** `month`: 2026-12 */
  month: endpoint<{ month: string }, SignInMonth>('plugin/sign_in/api/index/index'),
  signIn: deal<void, null>('plugin/sign_in/api/index/user-sign-in'),
}
